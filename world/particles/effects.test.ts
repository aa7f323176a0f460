import '#platform/headless';
import { expect, test } from 'vitest';
import { ParticleSystem } from '#engine/particle/particleSystem';
import { Node } from '#platform/node';
import { textureFromCanvas } from '#platform/texture';
import { type EffectName, effects } from './effects.ts';
import { textOf } from './emitter.ts';
import { type ParticlePicture, pictures } from './pictures.ts';

test.each(Object.keys(effects) as EffectName[])('effect %s plays with a reasonable number of particles', (name) => {
  const scene = new Node();
  const system = new ParticleSystem(name, 1, scene);
  scene.addChild(system);
  system.Init(textOf(effects[name]), (file) =>
    textureFromCanvas(pictures[file.replace('.png', '') as ParticlePicture]() as never),
  );
  system.Start();
  const most = system.GetEmitters().map(() => 0);
  for (let time = 0; time < 4; time += 0.016) {
    system.OnFrame(0.016);
    system.GetEmitters().forEach((emitter, i) => (most[i] = Math.max(most[i], emitter.numParticles)));
  }
  expect(most).toHaveLength(effects[name].length);
  for (const count of most) {
    expect(count).toBeGreaterThan(0);
    expect(count).toBeLessThan(500);
  }
});
