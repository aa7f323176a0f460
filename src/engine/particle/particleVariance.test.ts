/*
 * Checks how keyframe texts become values. Each row of the table parses one text and looks it up
 * at the lives that are the keys of its record, through both ToValue and LifeToVariance.
 */
import { expect, test } from 'vitest';
import { ParticleColorArgb } from './particleColorArgb';
import { ParticleVariance } from './particleVariance';

const { V_NORMAL, V_PERCENT, L_LIFETENPER, L_LIFEPER, L_NORMAL } = ParticleVariance;

// In the third row the keyframes lie at 0 and 1.5. Life 1.2 is cut to 1, giving 10 / 1.5 =
// 6.66667, while 2 lies past the last keyframe and gives 10.
test.each<[string, string, number, number, Record<number, number>]>([
  ['one keyframe holds for ever', '3,7', V_NORMAL, L_NORMAL, { '-1': 7, 9: 7 }],
  ['lives in tenths, straight lines between', '0,0;10,100', V_NORMAL, L_LIFETENPER, { '-1': 0, 0.5: 50, 2: 100 }],
  ['a life counts up to its end', '0,0;150,10', V_NORMAL, L_LIFEPER, { 1.2: 6.66667, 2: 10 }],
  ['keyframes keep their order', '5,1;3,2', V_NORMAL, L_NORMAL, { 4: 1, 6: 2 }],
  ['percent', '0,100;100,50', V_PERCENT, L_LIFEPER, { 0: 1, 0.5: 0.75 }],
  ['an empty last keyframe counts after the others', '0,1;', V_NORMAL, L_NORMAL, { 0: 1, 0.5: Number.NaN }],
])('%s', (_, text, valueType, lifeType, values) => {
  const variance = new ParticleVariance(text, valueType, lifeType);
  const Looked = (look: (life: number) => number) =>
    Object.fromEntries(Object.keys(values).map((life) => [life, Math.round(look(Number(life)) * 1e5) / 1e5]));
  expect(Looked((life) => variance.ToValue(life))).toEqual(values);
  expect(Looked((life) => variance.LifeToVariance(life).x)).toEqual(values);
});

test('interpolating from a keyframe without a life throws', () => {
  // The empty first piece has NaN as its life, which makes the rate NaN.
  expect(() => new ParticleVariance(';1,5', V_NORMAL, L_NORMAL).ToValue(0.5)).toThrow(
    'particleVariance--->rate NAN!!!!',
  );
});

test('colours are cut to bytes', () => {
  const color = new ParticleColorArgb(1.5, -0.2, 0.999, 1);
  // 0.999 * 255 is 254.7, cut to 0xfe and not rounded up.
  expect([color.ToRgb(), color.ToARgb()]).toEqual([0xff00fe, 0xffff00fe]);
  color.FromArgb(0x80102030);
  expect(color.ToARgb()).toBe(0x80102030);
});
