import { TextureSource } from 'pixi.js';
import { expect, test } from 'vitest';
import { patch } from '../../test/patch.ts';
import { unloadUnseen } from './graphicsMemory';

const now = 60_000;

/** A texture of 16 MB, last drawn `age` ms ago. */
function picture(label: string, age: number, uploadMethodId = 'image'): TextureSource {
  const source = new TextureSource({ width: 2048, height: 2048, label });
  return patch(source, { uploadMethodId, _gcLastUsed: now - age });
}

function gone(held: (TextureSource | null)[]): string[] {
  const names: string[] = [];
  for (const source of held) source?.once('unload', () => names.push(source.label));
  unloadUnseen({ gc: { now }, texture: { managedTextures: held } } as never);
  return names;
}

const seen = (count: number) => Array.from({ length: count }, (_, i) => picture(`seen ${i}`, 0));

test('pictures leave the graphics memory when it is full, those first that were seen longest ago', () => {
  const others = () => [picture('late', 2000), null, picture('drawn here', 9000, 'unknown'), picture('early', 5000)];
  expect(gone([...others(), ...seen(5)])).toEqual([]);
  // Nine textures are 144 MB; without 'early' they are 128 MB, which is no longer above the limit,
  // so 'late' stays.
  expect(gone([...others(), ...seen(6)])).toEqual(['early']);
  // Of 192 MB, 160 MB remain: what was just seen or drawn here stays even above the limit.
  expect(gone([...others(), ...seen(9)])).toEqual(['early', 'late']);
});
