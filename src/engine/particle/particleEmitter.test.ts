/*
 * Runs whole emitters, built from configuration text, through steps of chosen length and checks
 * the particle arrays, the counts and the numbers handed to drawing. The headless platform is
 * imported first, for its effect alone, so it is loaded before the modules that follow. EmitterOf
 * prepares a started emitter and Rounded makes numbers comparable. Where an exact age matters, a
 * first step of 1e-9 seconds creates a particle of practically no age.
 */
import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { configOf, pictureOf } from '../../../test/particles.ts';
import { ParseUtil } from './parseUtil';
import { ParticleEmitter } from './particleEmitter';
import { XmlElement } from './xmlElement';

type Settings = Parameters<typeof configOf>[0];

const stepSeconds = 0.016;

/**
 * Uses the first emitter of the configuration. Start is needed, since an emitter has no time left
 * to emit before it and OnFrame would create nothing. Without a height, the picture is square.
 */
function EmitterOf(settings: Settings, picture?: Parameters<typeof configOf>[1], width = 10, height = width) {
  const [element] = XmlElement.Parse(configOf(settings, picture)).FindAll(ParseUtil.NODE_NAME_EMITER);
  const emitter = new ParticleEmitter(element, pictureOf(width, height));
  emitter.Start();
  return emitter;
}

/**
 * Adding 0 turns -0 into 0, which toEqual would otherwise tell apart. The count cuts off the
 * unused rest of a particle array.
 */
const Rounded = (values: ArrayLike<number>, count = values.length) =>
  Array.from({ length: count }, (_, i) => Math.round(values[i] * 100) / 100 + 0);

test('particles are born at their rate, whatever the length of a step', () => {
  const emitter = EmitterOf({ emitterEmitRate: 100, emitterParticleLifeSpan: 100 });
  const born = Array.from({ length: 7 }, () => {
    const before = emitter.numParticles;
    emitter.OnFrame(stepSeconds);
    return emitter.numParticles - before;
  });
  // A particle is due every 0.01 seconds. The first step of 0.016 creates two and leaves -0.004;
  // the second reaches 0.012, creates two and leaves -0.008; the third reaches 0.008 and creates
  // one.
  expect(born).toEqual([2, 2, 1, 2, 1, 2, 2]);
  // The first particle was given the full 0.016 seconds at birth, so after 7 steps it is 0.112
  // seconds old.
  expect(Rounded(emitter.particles.currentTime, 1)).toEqual([0.11]);
});

test('the capacity doubles for more particles, up to a limit', () => {
  // 8063 * 0.016 is just over 129, so 130 particles are due, more than the initial 128 places.
  const emitter = EmitterOf({ emitterEmitRate: 8063, emitterParticleLifeSpan: 100 });
  emitter.OnFrame(stepSeconds);
  expect([emitter.numParticles, emitter.particles.capacity]).toEqual([130, 256]);
  const fullest = EmitterOf({ emitterEmitRate: 1_000_000, emitterParticleLifeSpan: 100, emitterPreFrame: 1e9 });
  // The huge head start makes the first batches as old as their life span at birth, so the second
  // step removes them. That step then creates about 16,000, and the third fills up to the limit.
  for (let i = 0; i < 3; i++) fullest.OnFrame(stepSeconds);
  expect([fullest.numParticles, fullest.particles.capacity]).toEqual([16_384, 16_384]);
});

test('particles without a life span do not make a step endless', () => {
  // Such particles aren't counted, so the limit on live particles can't end the loop; the limit on
  // births has to.
  const emitter = EmitterOf({ emitterEmitRate: 1_000_000, emitterParticleLifeSpan: 0, emitterPreFrame: 1e9 });
  emitter.OnFrame(stepSeconds);
  expect(emitter.numParticles).toBe(0);
});

test('an emitter with `particleSingle` waits until its whole batch has died', () => {
  const emitter = EmitterOf({
    particleSingle: 1,
    emitterEmitProxy: 2,
    emitterPointW: 3,
    emitterEmitRate: 200,
    emitterParticleLifeSpan: 1,
  });
  // Collects the counts seen over several lifetimes. The dead batch is removed and the next one
  // created in the same step, so 0 doesn't show up, and the limit for a single batch lets all 3
  // points through.
  const living = new Set<number>();
  for (let i = 0; i < 40; i++) {
    emitter.OnFrame(stepSeconds);
    living.add(emitter.numParticles);
  }
  expect([...living]).toEqual([3]);
});

test('every step after the last particle has died calls back', () => {
  const emitter = EmitterOf({ emitterLifeSpan: 1, emitterEmitRate: 100, emitterParticleLifeSpan: 1 });
  const ended = vi.fn();
  emitter.SetCompleteCallBack(ended);
  let steps = 0;
  // The limit of 100 steps ends the loop if the callback doesn't come.
  while (!ended.mock.calls.length && steps < 100) {
    emitter.OnFrame(stepSeconds);
    steps++;
  }
  // One more step with nothing left has to call back a second time.
  emitter.OnFrame(stepSeconds);
  expect([steps > 6 && steps < 16, ended.mock.calls.length]).toEqual([true, 2]);
});

// Each row holds a name, the settings and the expected offsets in the order of the points. The
// area goes along its first row before the second, and the column sets just the number of rows.
test.each<[string, Settings, [number, number][]]>([
  [
    'a line',
    { emitterEmitProxy: 1, emitterPointW: 5, emiterLineLength: 100 },
    [
      [-50, 0],
      [-25, 0],
      [0, 0],
      [25, 0],
      [50, 0],
    ],
  ],
  ['a line without a readable number of points', { emitterEmitProxy: 1, emitterPointW: '' }, [[0, 0]]],
  ['a line of one point', { emitterEmitProxy: 1, emitterPointW: 1, emiterLineLength: 100 }, [[0, 0]]],
  [
    'an ellipse',
    { emitterEmitProxy: 2, emitterPointW: 4, emitterCircleRadiusX: 40, emitterCircleRadiusY: 20 },
    [
      [40, 0],
      [0, -20],
      [-40, 0],
      [0, 20],
    ],
  ],
  [
    'an area',
    { emitterEmitProxy: 3, emitterPointW: 3, emitterPointH: 2, emitterAreaWidth: 100, emitterAreaHeigth: 60 },
    [
      [-50, -30],
      [0, -30],
      [50, -30],
      [-50, 30],
      [0, 30],
      [50, 30],
    ],
  ],
  [
    'a column',
    { emitterEmitProxy: 3, emitterPointH: 3, emitterAreaWidth: 100, emitterAreaHeigth: 60 },
    [
      [0, -30],
      [0, 0],
      [0, 30],
    ],
  ],
])('%s gives each point of a batch its particle', (_, settings, points) => {
  // At one batch per second, the first step creates exactly one, so index i belongs to point i.
  const emitter = EmitterOf({ ...settings, emitterEmitRate: 1, emitterParticleLifeSpan: 10 });
  emitter.OnFrame(stepSeconds);
  const { emitterOffX, emitterOffY } = emitter.particles;
  const { numParticles } = emitter;
  expect(Rounded(emitterOffX, numParticles).map((x, i) => [x, Rounded(emitterOffY, numParticles)[i]])).toEqual(points);
});

test('gravity grows with the age of a particle, and bound particles move with their emitter', () => {
  // 100 downward in the file's sense.
  const emitter = EmitterOf({
    emitterEmitRate: 1,
    emitterParticleLifeSpan: 100,
    emitterGravityY: 100,
    particleBindEmitter: 1,
  });
  emitter.OnFrame(1e-9);
  for (let i = 0; i < 50; i++) emitter.OnFrame(0.02);
  // Each step uses the age at its end, so the sum is 100 * 0.02 * 0.02 * (1 + 2 + ... + 50) = 51,
  // not the 50 of a continuous fall.
  expect(emitter.particles.y[0]).toBeCloseTo(-51, 2);
  emitter.emitterX = 10;
  // Time hardly passes, so the change in x comes from the emitter's movement alone.
  emitter.OnFrame(1e-9);
  expect(emitter.particles.x[0]).toBeCloseTo(10, 2);
});

test('a radial particle reaches its start at its end', () => {
  const emitter = EmitterOf({
    emitterMoveProxy: 1,
    emitterEmitRate: 0.1,
    emitterParticleLifeSpan: 10,
    emitterMaxRadius: 100,
  });
  // The rate leaves 10 seconds between particles, so this one stays alone. It begins a full radius
  // to the left and loses that radius within a second.
  emitter.OnFrame(1e-9);
  expect(emitter.particles.x[0]).toBeCloseTo(-100, 3);
  for (let i = 0; i < 50; i++) emitter.OnFrame(0.02);
  expect(emitter.particles.x[0]).toBeCloseTo(0, 2);
});

test('key colours change after a number of batches, a repeated colour over the particle’s life', () => {
  const keyed = EmitterOf({
    emitterEmitRate: 62.4,
    emitterParticleLifeSpan: 100,
    particleColor: 'color:0,255,0,0;1,0,255,0;2,0,0,255@colorSource:2@colorBindData:2',
  });
  // At this rate the interval is slightly longer than a step, so a step creates at most one
  // particle. Seven of them show each colour twice and the return to the first.
  while (keyed.numParticles < 7) keyed.OnFrame(stepSeconds);
  const colors = [0xff0000, 0xff0000, 0x00ff00, 0x00ff00, 0x0000ff, 0x0000ff, 0xff0000];
  expect([...keyed.particles.color.subarray(0, 7)]).toEqual(colors);

  const cycled = EmitterOf({
    emitterEmitRate: 1,
    emitterParticleLifeSpan: 10,
    particleColor: 'color:0,255,255,255;100,255,0,0@colorBindData:1',
  });
  cycled.OnFrame(1e-9);
  cycled.OnFrame(0.5);
  cycled.OnFrame(1e-9);
  // Halfway from white to red, green and blue are at 127.5, which is rounded down to 0x7f.
  expect(cycled.particles.color[0]).toBe(0xff7f7f);
});

test.each<[string, Settings, Parameters<typeof configOf>[1], number, number[]]>([
  // The turn, then the left, upper, right and lower edge. The file counts angles clockwise.
  ['turns with its angle', {}, 'glow', 24, [Math.PI / 2, -12, 12, 12, -12]],
  ['turns the other way when it is animated', {}, 'petal', 144, [-Math.PI / 2, -12, 12, 12, -12]],
  ['has whole halves', { emitterWidth: 31, emitterHeight: 9 }, 'glow', 24, [Math.PI / 2, -15, 4, 15, -4]],
])('a particle %s', (_, settings, picture, width, drawn) => {
  const emitter = EmitterOf(
    { emitterParticleLifeSpan: 100, emitterWidth: 24, emitterHeight: 24, particleAngle: '0,-90', ...settings },
    picture,
    width,
    24,
  );
  emitter.OnFrame(stepSeconds);
  // In the last row, 31 by 9 gives halves of 15 and 4, rounded down on both sides.
  expect(Rounded(emitter.renderNode.data.subarray(2, 7))).toEqual(Rounded(drawn));
});
