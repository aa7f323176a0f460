import { effects } from '../art/sound/effects.ts';
import { masterSound } from '../art/sound/mix.ts';
import { encodeMp3 } from '../art/sound/mp3.ts';
import { playPiece } from '../art/sound/music.ts';
import { pieces } from '../art/sound/pieces.ts';
import type { Files } from './files.ts';

/**
 * Loudness in LUFS of an effect's loudest part, by the beginning of the effect's name; the first that matches counts.
 */
const loudnessByPrefix: Record<string, number> = {
  'ui/button': -25,
  'ui/panel': -25,
  'ui/page': -25,
  'ui/cloth': -25,
  'ui/wheel': -25,
  'ui/dice': -20,
  'ui/stamp': -18,
  'ui/': -17,
  'foot/': -28,
  'action/': -22,
  'skill/': -15,
  // Attacks are heard all the time, so they are quiet; rare skills are loud.
  'art/11': -19,
  'art/21': -19,
  'art/10': -12,
  'art/': -14,
  'scene/': -24,
  'talk/': -18,
};

export function makeSound(source: string): Files {
  const piece = pieces[source];
  if (piece) return { mp3: encodeMp3(masterSound(playPiece(piece, source), -18, 'whole'), piece.loops) };
  const loudness = Object.entries(loudnessByPrefix).find(([beginning]) => source.startsWith(beginning))![1];
  return { mp3: encodeMp3(masterSound(effects[source](), loudness, 'loudest')) };
}
