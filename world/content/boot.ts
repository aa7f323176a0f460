import { background, bootFrames, progressBar } from './bootArt.ts';
import { type Files, jpg, json, png } from './files.ts';
import { pack } from './packing.ts';

/** The loading screen's atlas. It is a job of its own, since a player waits for it in front of an empty screen. */
export function logo(): Files {
  const sheet = pack(bootFrames());
  return { json: json({ frames: sheet.frames }), png: png(sheet.canvas) };
}

export function bar(): Files {
  const { frame, fill } = progressBar();
  return { frame: png(frame), fill: png(fill) };
}

export const backdrop = (isClearing: boolean): Files => ({ jpg: jpg(background(isClearing)) });
