import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { createCanvas } from '@napi-rs/canvas';
import { zlibSync } from 'fflate';
import { build, type Plugin, type Rolldown } from 'vite';
import { webp } from '../../world/content/files.ts';
import { layoutBundle } from '../../world/content/layoutList.ts';

/**
 * Replaces modules that are missing or broken by empty ones, since another part of the game may be under development.
 * Loading them works; using them fails.
 */
class LeaveOutBroken implements Plugin {
  readonly name = 'absent';
  readonly enforce = 'pre';
  readonly broken = new Set<string>();

  readonly resolveId = {
    order: 'post' as const,
    handler: (source: string) => (/^[#.]/.test(source) ? `\0${source}` : null),
  };

  readonly load = (id: string) => {
    const file = id.replace(/[?#].*/, '');
    if (!id.startsWith('\0#') && !id.startsWith('\0.') && !this.broken.has(file)) return null;
    return `console.error(${JSON.stringify(`left out: ${id.replace('\0', '')}`)}); export {}`;
  };
}

/** Bundles gallery and game, which loads far faster than single files. */
async function buildBundle(leaveOut = new LeaveOutBroken()): Promise<Map<string, string | Uint8Array>> {
  try {
    const built = (await build({
      configFile: 'vite.config.ts',
      logLevel: 'silent',
      plugins: [leaveOut],
      build: {
        write: false,
        minify: false,
        modulePreload: false,
        reportCompressedSize: false,
        rolldownOptions: { input: 'tools/gallery/page.ts', shimMissingExports: true },
      },
    })) as Rolldown.RolldownOutput;
    return new Map(built.output.map((file) => [file.fileName, file.type === 'chunk' ? file.code : file.source]));
  } catch (error) {
    const text = (error as Error).message;
    const [brokenPath] = /\b(?:src|tools)\/[\w/]+\.ts/.exec(text) ?? [];
    if (!brokenPath || leaveOut.broken.has(resolve(brokenPath))) throw error;
    console.error(text.split('\n    at ')[0]);
    leaveOut.broken.add(resolve(brokenPath));
    return buildBundle(leaveOut);
  }
}

const html = `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><link rel="icon" href="data:,">
<style>html, body { margin: 0; height: 100%; overflow: hidden }</style><script type="module" src="page.js"></script></html>`;

/** Returns all layouts in one file, without those that are broken at the moment. */
async function bundleLayouts({
  contentFile,
  contentList,
}: typeof import('../../world/content/content.ts')): Promise<Uint8Array> {
  const completeBundle = await contentFile(layoutBundle).catch(() => null);
  if (completeBundle) return completeBundle;
  const layoutsByPath: Record<string, unknown> = {};
  const faultTexts = new Set<string>();
  const read = async (path: string) => {
    layoutsByPath[path] = JSON.parse(Buffer.from((await contentFile(path))!).toString());
  };
  const paths = contentList().filter((path) => /^res\/ui\/json\/.*\.json$/.test(path));
  await Promise.all(paths.map((path) => read(path).catch((error) => faultTexts.add(error.message.split('\n')[0]))));
  for (const fault of faultTexts) console.error(fault);
  return zlibSync(Buffer.from(JSON.stringify(layoutsByPath)));
}

/**
 * Serves the gallery, which is built again whenever its page is opened (but not for further pages), and the game's
 * content. Without `hasLands` the maps have no ground, since drawing it takes longer than everything else.
 */
export async function serveGallery(port = 0, hasLands = true): Promise<{ address: string; close(): void }> {
  let files = buildBundle();
  let isFresh = true;
  const content = import('../../world/content/content.ts');
  const bodyOf = async (path: string): Promise<string | Uint8Array | null | undefined> => {
    if (path === '') {
      if (!isFresh) files = buildBundle();
      isFresh = false;
      return html;
    }
    if (path === 'beside') return html;
    const contentModule = await content;
    const { contentFile, contentList } = contentModule;
    if (path === layoutBundle) return bundleLayouts(contentModule);
    if (!hasLands && path.includes('/chunks/')) return webp(createCanvas(8, 8));
    if (path === 'content.json') return JSON.stringify(Object.fromEntries(contentList().map((file) => [file, 1])));
    return path.startsWith('res/') ? contentFile(path) : (await files).get(path);
  };
  const server = createServer(async (request, response) => {
    const path = decodeURIComponent((request.url ?? '').split('?')[0]).slice(1);
    const body = await bodyOf(path).catch((error) => {
      console.error(String(error?.message ?? error));
      return null;
    });
    response.statusCode = body == null ? 404 : 200;
    if (path.endsWith('.js')) response.setHeader('content-type', 'text/javascript');
    else if (body === html) response.setHeader('content-type', 'text/html');
    response.end(body ?? undefined);
  });
  await new Promise<void>((done) => server.listen(port, '127.0.0.1', done));
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    close: () => void server.close(),
  };
}
