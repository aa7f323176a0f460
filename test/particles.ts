import { createCanvas } from '@napi-rs/canvas';
import { textureFromCanvas } from '#platform/texture';
import { emitter, textOf } from '../world/particles/emitter.ts';

/** Returns the text of a particle configuration with one emitter. */
export const configOf = (
  settings: Parameters<typeof emitter>[2] = {},
  picture: Parameters<typeof emitter>[1] = 'glow',
) => textOf([emitter('one', picture, settings)]);

export const pictureOf = (width: number, height = width) => textureFromCanvas(createCanvas(width, height) as never);
