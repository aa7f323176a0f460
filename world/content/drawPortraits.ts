import { bust } from '../art/figure/bust.ts';
import { kitFrames, sheetOf } from './drawAtlases.ts';
import type { Files } from './files.ts';
import type { Portraits } from './portraits.ts';

/** An atlas that shows figures beside pictures of the kit. */
export const drawPortraits = (frames: Readonly<Record<string, string>>, portraits: Portraits): Files =>
  sheetOf([
    ...kitFrames(frames),
    ...Object.entries(portraits).map(([name, [look, frame]]) => ({ name, canvas: bust(look, frame) })),
  ]);
