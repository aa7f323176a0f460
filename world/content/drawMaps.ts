import { paintChunk, paintThumbnail } from '../art/ground/paint.ts';
import type { Place } from '../art/ground/place.ts';
import { createSheet } from '../art/ink.ts';
import { drawRound } from '../art/screen/minimap.ts';
import { type Files, webp } from './files.ts';
import { atlasFiles } from './packing.ts';

/** The ground is drawn without fine lines, so it needs less than other pictures. */
const groundQuality = 85;

export const drawChunk = (place: Place, column: number, row: number): Files => ({
  chunk: webp(paintChunk(place, column, row), groundQuality),
});

/** Draws a map's thumbnail, and the round piece of it for the corner of the main screen. */
export function drawSmallMaps(place: Place, roundMapPx: number): Files {
  const whole = paintThumbnail(place, 512);
  const { canvas, ctx } = createSheet(roundMapPx, roundMapPx);
  drawRound(ctx, roundMapPx, whole, place);
  return { small: webp(whole), ...atlasFiles([{ name: 'map.png', canvas }]) };
}
