import { background, bootFrames, progressBar } from './bootArt.ts';
import { type Files, jpg, json, png } from './files.ts';
import { pack } from './packing.ts';

/** The pictures of the first screen, each on its own, since somebody is looking at an empty one. */
export function logo(): Files {
  const sheet = pack(bootFrames());
  return { json: json({ frames: sheet.frames }), png: png(sheet.canvas) };
}

export function bar(): Files {
  const { frame, fill } = progressBar();
  return { frame: png(frame), fill: png(fill) };
}

export const backdrop = (isClearing: boolean): Files => ({ jpg: jpg(background(isClearing)) });
