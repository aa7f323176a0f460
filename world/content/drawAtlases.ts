import { named, paint } from '../art/ui/kit.ts';
import { type Files, json, png } from './files.ts';
import { type Drawn, pack } from './packing.ts';

/** One atlas of the kit's pictures: for each frame's name the picture's. */
export function drawAtlas(frames: Readonly<Record<string, string>>): Files {
  const drawn = Object.entries(frames).map(([name, picture]): Drawn => ({ name, canvas: paint(named(picture)) }));
  const sheet = pack(drawn);
  return { json: json({ frames: sheet.frames }), png: png(sheet.canvas) };
}
