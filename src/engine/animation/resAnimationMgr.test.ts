/*
 * Loads a small animation from a property list, with download, file reading and image loading
 * replaced by functions that answer at once, so the whole chain finishes inside each call. The
 * same action is requested twice to show that its frames are shared through the cache, then one
 * whose list can't be parsed.
 */
import '#platform/headless';
import { afterEach, expect, test, vi } from 'vitest';
import type { LoadArgs } from '#engine/loader/loadCell';
import { LoadMgr } from '#engine/loader/loadMgr';
import { WebFiles } from '#engine/loader/webFiles';
import { files } from '#platform/files';
import { ResAnimationMgr } from './resAnimationMgr';

afterEach(() => vi.restoreAllMocks());

/**
 * The names aren't in alphabetical order, so a sorted result would fail, and `&amp;` must come out
 * as a plain ampersand.
 */
const plistText = `<?xml version="1.0"?><plist version="1.0"><dict>
  <key>frames</key><dict>
    <key>b.png</key><dict>
      <key>frame</key><string>{{2,4},{30,40}}</string><key>offset</key><string>{-5,6}</string>
      <key>rotated</key><true/><key>sourceSize</key><string>{100,120}</string>
    </dict>
    <key>a &amp; b.png</key><dict><key>frame</key><string>{{40,4},{10,20}}</string><key>rotated</key><false/></dict>
  </dict>
  <key>metadata</key><dict><key>format</key><integer>2</integer></dict>
</dict></plist>`;

test('frames of a property list are in its order, and read only once', () => {
  vi.spyOn(WebFiles, 'LoadCdnFile').mockImplementation((_path, done) => done());
  vi.spyOn(files, 'readText').mockImplementation((path, done) => done(path === 'res/run.plist' ? plistText : ''));
  const texture = { width: 64, height: 64, retain() {}, release() {} };
  const Load = (_url: string, _owner: unknown, _priority: number, { complete }: LoadArgs) => complete?.(texture);
  const load = vi.spyOn(LoadMgr, 'LoadImage').mockImplementation(Load as never);
  const came = vi.fn();
  ResAnimationMgr.LoadAnimatoin('res/run', came, null);
  ResAnimationMgr.LoadAnimatoin('res/run', came, null);
  // The second call reads the list again but finds both names in `frameCache`, so it asks for no
  // image.
  expect(load).toHaveBeenCalledOnce();
  const [[{ frames, animmeta }], [again]] = came.mock.calls;
  expect(frames.map(({ name }: { name: string }) => name)).toEqual(['b.png', 'a & b.png']);
  expect(frames[0]).toMatchObject({
    rect: { x: 2, y: 4, width: 30, height: 40 },
    offset: { x: -5, y: 6 },
    rotated: true,
    originalSize: { width: 100, height: 120 },
  });
  // The arrays differ, but they hold the same `SpriteFrame` objects.
  expect([animmeta.format, again.frames[1] === frames[1]]).toEqual([2, true]);

  const errors = vi.spyOn(console, 'error').mockReturnValue();
  ResAnimationMgr.LoadAnimatoin('res/none', came, null);
  // The failure is logged instead of reaching the callback, so the count stays at two.
  expect(came).toHaveBeenCalledTimes(2);
  expect(errors.mock.lastCall?.[0]).toContain('Error LoadAnimationTxt! URL:res/none.plist');
});
