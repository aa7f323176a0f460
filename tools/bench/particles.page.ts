import { Particle, ParticleContainer, Texture as PixiTexture } from 'pixi.js';
import { ParseUtil } from '#engine/particle/parseUtil';
import { ParticleEmitter } from '#engine/particle/particleEmitter';
import { Node } from '#platform/node';
import { textureFromCanvas } from '#platform/texture';
import { emitter, textOf } from '../../world/particles/emitter.ts';
import { createBothRenderers } from './renderers';

const width = 320;
const height = 200;
const frameSeconds = 0.016;

const picture = document.createElement('canvas');
picture.width = picture.height = 8;
picture.getContext('2d')!.fillRect(0, 0, 8, 8);

const { ours, theirs } = await createBothRenderers(width, height);

/**
 * Creates an emitter with `count` particles, which stay alive for the whole measurement. As in most of the game's
 * effects, the emitter calculates the size, colour and opacity of each particle from its age in every frame.
 */
function createEmitter(count: number): ParticleEmitter {
  const text = textOf([
    emitter('bench', 'glow', {
      emitterEmitRate: 1_000_000,
      emitterParticleLifeSpan: 1e6,
      emitterPointW: count,
      emitterEmitProxy: 2,
      emitterCircleRadiusX: 100,
      emitterCircleRadiusY: 60,
      particleSingle: 1,
      emitterSpeed: 0.01,
      emitterGravityY: 0.001,
      emitterRotation: 9,
      particleWidthPer: '0,50;30,100;100,20',
      particleHeightWidth: 1,
      particleColor: 'color:0,255,255,255;100,255,0,0@colorBindData:1',
      particleAlpha: 'alpha:0,0;20,100;100,0@alphaBindData:1',
    }),
  ]);
  const [element] = ParseUtil.GetXmlParser(text).FindAll(ParseUtil.NODE_NAME_EMITER);
  const created = new ParticleEmitter(element, textureFromCanvas(picture));
  created.Start();
  created.OnFrame(frameSeconds);
  if (created.numParticles !== count) throw new Error(`${created.numParticles} particles in place of ${count}`);
  return created;
}

/**
 * Returns PixiJS's script time divided by ours. Ours simulates the particles; PixiJS's particles only move, turn, grow
 * and fade.
 */
async function measureSpeedRatio(count: number): Promise<number> {
  const scene = new Node();
  const ourEmitter = createEmitter(count);
  scene.addChild(ourEmitter.renderNode);

  const texture = PixiTexture.from(picture, true);
  const particles = Array.from({ length: count }, () => new Particle({ texture, anchorX: 0.5, anchorY: 0.5 }));
  const container = new ParticleContainer({
    texture,
    particles,
    dynamicProperties: { vertex: true, position: true, rotation: true, color: true },
  });

  const drawFrame = {
    own() {
      ourEmitter.OnFrame(frameSeconds);
      ours.render(scene.view);
    },
    theirs(time: number) {
      for (let i = 0; i < count; i++) {
        const particle = particles[i];
        particle.x = (i * 7 + time) % width;
        particle.y = (i * 3 + time) % height;
        particle.rotation += frameSeconds;
        particle.scaleX = particle.scaleY = 1 + (time & 7) / 8;
        particle.alpha = 1 - (time & 7) / 16;
      }
      theirs.render(container);
    },
  };
  const framesPerMeasurement = Math.max(1, Math.round(4096 / count));
  const times = { own: [] as number[], theirs: [] as number[] };
  for (let round = 0; round < 40; round++) {
    for (const side of ['own', 'theirs'] as const) {
      const start = performance.now();
      for (let i = 0; i < framesPerMeasurement; i++) drawFrame[side](round * framesPerMeasurement + i);
      times[side].push(performance.now() - start);
    }
    await new Promise(requestAnimationFrame);
  }
  const median = (list: number[]) => list.slice(10).sort((a, b) => a - b)[15];
  ourEmitter.Dispose();
  container.destroy();
  return median(times.theirs) / median(times.own);
}

const ratios: Record<number, number> = {};
for (const count of [128, 2048, 16_384]) ratios[count] = await measureSpeedRatio(count);
Object.assign(window, { ratios });
