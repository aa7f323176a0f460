/*
 * Turns a property list and the picture beside it into sprite frames. The list is read first and
 * its names are looked up in the shared `frameCache`; the picture is loaded only if at least one
 * of them is missing there. Either way the callback gets its frames from the cache.
 */
import { ParsePlist, type PlistDictionary } from '#engine/common/plist';
import { LoadMgr, LoadPriority_Common } from '#engine/loader/loadMgr';
import { WebFiles } from '#engine/loader/webFiles';
import { Fq } from '#engine/tool/fq';
import { files } from '#platform/files';
import { frameCache, SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';

export interface PlistAnimation {
  frames: SpriteFrame[];
  animmeta: PlistDictionary;
}

/** Numbers written as "{{1,2},{3,4}}". */
const ParseNumbers = (text: unknown): number[] => (String(text ?? '').match(/-?[\d.]+/g) ?? []).map(Number);

/** Reads a frame in either of the two usual formats of the list. */
function ReadFrame(texture: Texture, name: string, frame: PlistDictionary): SpriteFrame {
  // With `??`, an explicit false in `rotated` counts and isn't replaced by `textureRotated`.
  const rotated = Boolean(frame.rotated ?? frame.textureRotated);
  // "{{2,4},{30,40}}" gives x 2, y 4, width 30 and height 40. A missing text gives no numbers, so
  // all four are 0.
  const [x = 0, y = 0, width = 0, height = 0] = ParseNumbers(frame.frame ?? frame.textureRect);
  const [dx = 0, dy = 0] = ParseNumbers(frame.offset ?? frame.spriteOffset);
  // Without a source size the frame's own size stands in: "{{40,4},{10,20}}" alone gives 10 by 20.
  const [originalWidth = width, originalHeight = height] = ParseNumbers(frame.sourceSize ?? frame.spriteSourceSize);
  const originalSize = { width: originalWidth, height: originalHeight };
  return new SpriteFrame(texture, {
    rect: { x, y, width, height },
    rotated,
    offset: { x: dx, y: dy },
    originalSize,
    name,
  });
}

/** Actions whose frames a property list describes. They stay in the cache of frames, under their names. */
export const ResAnimationMgr = {
  /** Loads an action by its url without extension. Calls back once, or never if the list can't be read. */
  LoadAnimatoin<T>(url: string, callback: (this: T, animation: PlistAnimation) => void, target: T): void {
    const path = `${url}.plist`;
    const OnListRead = (text: string) => {
      try {
        const { frames = {}, metadata = {} } = ParsePlist(text) as Record<string, PlistDictionary>;
        ResAnimationMgr._LoadImage(url, frames, (list) => callback.call(target, { frames: list, animmeta: metadata }));
      } catch (error) {
        Fq.Error(`Error LoadAnimationTxt! URL:${path} info:${(error as Error).message}`);
      }
    };
    WebFiles.LoadCdnFile(path, () => files.readText(path, OnListRead));
  },

  _LoadImage(url: string, frames: PlistDictionary, done: (list: SpriteFrame[]) => void): void {
    // Names that aren't cached are left out, so after a failed image load the list holds just the
    // frames that were there before.
    const ReturnFrames = () => done(Object.keys(frames).flatMap((name) => frameCache.get(name) ?? []));
    // A list without frames passes too: the callback gets an empty array and no image is loaded.
    if (Object.keys(frames).every((name) => frameCache.get(name))) {
      ReturnFrames();
      return;
    }
    LoadMgr.LoadImage(`${url}.png`, ResAnimationMgr, LoadPriority_Common, {
      complete(texture: Texture) {
        // The first frame cached under a name stays, so callers that already hold it and later
        // ones share one object.
        for (const [name, frame] of Object.entries(frames))
          if (!frameCache.get(name)) frameCache.add(name, ReadFrame(texture, name, frame as PlistDictionary));
        ReturnFrames();
      },
      error: ReturnFrames,
    });
  },
};
