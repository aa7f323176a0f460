import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { createServer, type ViteDevServer } from 'vite';
import { maxWaitMs } from '../test/timeouts.ts';
import { ensureChromium, findChromium } from './chromium.ts';
import { install, root } from './install.mjs';

const flags = [
  '--disable-quic',
  '--no-first-run',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--autoplay-policy=no-user-gesture-required',
  '--use-angle=swiftshader',
  '--enable-unsafe-swiftshader',
  '--ignore-gpu-blocklist',
];

/** Starts a browser without a window. Of two flags of the same name the later one counts. */
export async function launchBrowser(extraFlags: string[] = []): Promise<Browser> {
  if (!ensureChromium()) throw new Error('There is no browser to open it in.');
  // `npm start` installs the game's packages only.
  if (!existsSync(join(root, 'node_modules/playwright-core'))) install({ isForDevelopers: true });
  const { chromium } = await import('playwright-core');
  const executablePath = findChromium();
  return chromium.launch({ executablePath, args: [...flags, ...extraFlags] });
}

export interface PageHandle {
  page: Page;
  close(): Promise<void>;
}

/** Runs one module of the project in a real browser page. The entry is a path from the project's root. */
export async function openModule(entry: string, size = { width: 1334, height: 750 }): Promise<PageHandle> {
  const server: ViteDevServer = await createServer({
    configFile: 'vite.config.ts',
    logLevel: 'error',
    server: { port: 0 },
  });
  await server.listen();
  const browser = await launchBrowser();
  const page = await browser.newPage({ viewport: size });
  page.setDefaultTimeout(maxWaitMs);
  page.on('pageerror', (error) => console.error(error));
  page.on('console', (message) => message.type() === 'error' && console.error(message.text()));
  const address = server.httpServer!.address() as { port: number };
  await page.goto(`http://127.0.0.1:${address.port}/tools/page.html?entry=/${entry}`);
  await page.waitForFunction('window.pageLoaded || window.pageError', undefined, { timeout: maxWaitMs });
  const error = await page.evaluate('window.pageError');
  const close = async () => {
    await browser.close();
    await server.close();
  };
  if (error) {
    await close();
    throw new Error(String(error));
  }
  return { page, close };
}
