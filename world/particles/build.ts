import { zlibSync } from 'fflate';
import { type Files, webp } from '../content/files.ts';
import { type EffectName, effects } from './effects.ts';
import { textOf } from './emitter.ts';
import { type ParticlePicture, pictures } from './pictures.ts';

export const effectFile = (name: EffectName): Files => ({
  pex: zlibSync(Buffer.from(textOf(effects[name]), 'latin1')),
});

export const drawPicture = (name: ParticlePicture): Files => ({ png: webp(pictures[name]()) });
