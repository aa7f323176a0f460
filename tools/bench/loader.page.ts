import type { LoadArgs } from '#engine/loader/loadCell';
import { LoadMgr } from '#engine/loader/loadMgr';
import { ToolBase } from '#engine/tool/toolBase';
import { runPosted } from '#platform/callbackQueue';
import { files } from '#platform/files';
import { Texture } from '#platform/texture';
import { patch } from '../../test/patch.ts';

const requestCount = 1000;
const pictureSidePx = 64;

const canvas = new OffscreenCanvas(pictureSidePx, pictureSidePx);
canvas.getContext('2d')!.fillRect(0, 0, pictureSidePx, pictureSidePx);
const pictureBytes = await (await canvas.convertToBlob()).arrayBuffer();
const frame = { rect: { x: 0, y: 0, width: 8, height: 8 }, rotated: false, offset: { x: 0, y: 0 } };
const frameNames = Array.from({ length: 20 }, (_, i) => `frame${i}`);
const description = JSON.stringify({
  sourceSize: { width: 8, height: 8 },
  frames: frameNames.map((name) => ({ ...frame, name, sourceSize: { width: 8, height: 8 } })),
});

type Kind = 'LoadImage' | 'LoadBinary' | 'LoadAnimation' | 'LoadTexture';
const numberedUrls = (count: number, kind: Kind, ending = '') =>
  Array.from({ length: count }, (_, i): [Kind, string] => [kind, `res/${kind}/${i}${ending}`]);
const urls = [
  ...numberedUrls(180, 'LoadImage', '.png'),
  ...numberedUrls(60, 'LoadBinary', '.res'),
  // Each of these addresses stands for two files, .json and .png.
  ...numberedUrls(15, 'LoadAnimation'),
  ...numberedUrls(15, 'LoadTexture'),
];
const paths = urls.flatMap(([, url]) => (/\.\w+$/.test(url) ? [url] : [`${url}.json`, `${url}.png`]));
files.open({}, Object.fromEntries(paths.map((path) => [path, 1])));

/** The number of fetches of each file, by its address. */
const fetchCounts = new Map<string, number>();
window.fetch = async (url) => {
  fetchCounts.set(String(url), (fetchCounts.get(String(url)) ?? 0) + 1);
  return new Response(String(url).endsWith('.json') ? description : pictureBytes);
};
setInterval(runPosted, 1);

/**
 * Sends 1,000 requests for 270 addresses at once, for 100 owners, in a mixed order like that of a scene. Returns the
 * owners when all requests are complete.
 */
async function loadForManyOwners(): Promise<object[]> {
  const owners = Array.from({ length: 100 }, () => ({ bDispose: false }));
  let pendingCount = requestCount;
  await new Promise<void>((done) => {
    const args: LoadArgs = { keyName: 'bench', complete: () => --pendingCount || done() };
    for (let i = 0; i < requestCount; i++) {
      const [kind, url] = urls[(i * 7) % urls.length];
      LoadMgr[kind](url, owners[(i * 13) % owners.length], (i % 3) + 1, args);
    }
  });
  return owners;
}

const { GetTimer } = ToolBase;

/** Marks all owners as destroyed, and releases unused files as the cache would within the next minute. */
function destroyOwners(owners: object[]): void {
  for (const owner of owners) patch(owner, { bDispose: true });
  const now = GetTimer();
  for (let second = 5; second <= 60; second += 5) {
    ToolBase.GetTimer = () => now + second * 1000;
    LoadMgr._resCache.ReleaseUnused();
  }
  ToolBase.GetTimer = GetTimer;
}

const loader = {
  async loadAndDestroy(): Promise<void> {
    destroyOwners(await loadForManyOwners());
  },
  /** Returns the largest number of fetches that a single file needed. */
  async countMaxFetches(): Promise<number> {
    fetchCounts.clear();
    const owners = await loadForManyOwners();
    if (fetchCounts.size !== paths.length) throw new Error(`${fetchCounts.size} of ${paths.length} files were fetched`);
    destroyOwners(owners);
    return Math.max(...fetchCounts.values());
  },
  /** Returns the memory of the loaded pictures in bytes. */
  measurePictureBytes: (): number => Texture.count * pictureSidePx * pictureSidePx * 4,
};

export type Loader = typeof loader;
Object.assign(window, { loader });
