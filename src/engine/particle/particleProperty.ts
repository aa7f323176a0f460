import { ParseUtil } from './parseUtil';
import { EnumEmitProxy, maxParticles } from './particleEnums';
import { ParticleVariance } from './particleVariance';
import type { XmlElement } from './xmlElement';

const { V_PERCENT, V_DEGREE, V_TENPERCENT, L_LIFETENPER, L_LIFEPER, L_NORMAL } = ParticleVariance;

type Read<T> = (element: XmlElement, tag: string) => T;

const text: Read<string> = ParseUtil.GetStringValue;
const whole: Read<number> = ParseUtil.GetIntValue;
const flag: Read<boolean> = (element, tag) => ParseUtil.GetIntValue(element, tag) !== 0;
const factor: Read<number> = (element, tag) => ParseUtil.GetBlendFunc(ParseUtil.GetIntValue(element, tag));
const keyed =
  (valueType?: number, lifeType?: number): Read<ParticleVariance> =>
  (element, tag) =>
    ParseUtil.GetParticleVariance(element, tag, valueType, lifeType);

/** Configurations count their y downward, the scene upward. */
const upward =
  (read: Read<ParticleVariance>): Read<ParticleVariance> =>
  (element, tag) => {
    const value = read(element, tag);
    value.InverseValue();
    return value;
  };

const number = keyed();
const angle = keyed(V_DEGREE);
const tenths = keyed(V_TENPERCENT, L_LIFETENPER);
const share = keyed(V_PERCENT, L_LIFEPER);

/** How each key of an emitter is read, in their order. */
const keys = {
  emitterName: text,
  /** Radians. */
  emitterRotateZAxisSpeed: (element: XmlElement, tag: string) =>
    0 - (ParseUtil.GetFloatValue(element, tag) * Math.PI) / 180,
  emitterRotateXAxis: flag,
  emitterEmitProxy: whole,
  emitterPointW: whole,
  emitterPointH: whole,
  emiterLineLength: number,
  emitterCircleRadiusX: number,
  emitterCircleRadiusY: number,
  emitterAreaWidth: number,
  emitterAreaHeigth: number,
  emitterMoveProxy: whole,
  emitterPreFrame: whole,
  emitterBlendFuncSource: factor,
  emitterBlendFuncDestination: factor,
  /** Seconds; an emitter without an end has the largest number. */
  emitterLifeSpan: (element: XmlElement, tag: string) =>
    ParseUtil.GetFloatValue(element, tag) * 0.1 || Number.MAX_VALUE,
  emitterParticleLifeSpan: tenths,
  emitterParticleLifeSpanVariance: tenths,
  emitterEmitRate: number,
  emitterEmitRateVariance: number,
  emitterWidth: number,
  emitterWidthVariance: number,
  emitterHeight: number,
  emitterHeightVariance: number,
  emitterAngle: upward(angle),
  emitterAngleVariance: angle,
  emitterRotation: upward(angle),
  emitterRotationVariance: angle,
  emitterXOffset: number,
  emitterXOffsetVariance: number,
  emitterYOffset: upward(number),
  emitterYOffsetVariance: number,
  emitterVisibility: keyed(V_PERCENT),
  emitterSpeed: number,
  emitterSpeedVariance: number,
  emitterGravityX: number,
  emitterGravityXVariance: number,
  emitterGravityY: upward(number),
  emitterGravityYVariance: number,
  emitterRadialAcceleration: number,
  emitterRadialAccelerationVariance: number,
  emitterTangentialAcceleration: number,
  emitterTangentialAccelerationVariance: number,
  emitterMaxRadius: number,
  emitterMaxRadiusVariance: number,
  emitterMinRadius: number,
  emitterMinRadiusVariance: number,
  emitterRotatePerSecond: upward(angle),
  emitterRotatePerSecondVariance: angle,
  particleWidthPer: share,
  particleHeightPer: share,
  particleSpeedPer: share,
  particleGravityXPer: share,
  particleGravityYPer: share,
  particleRotationPer: share,
  particleColor: text,
  particleAlpha: text,
  particleBindEmitter: flag,
  particleTurnX: flag,
  particleTurnY: flag,
  particleAngle: upward(keyed(V_DEGREE, L_NORMAL)),
  particleTextureAtlasFPS: whole,
  particleTextureAtlasStartFrame: whole,
  particleSingle: flag,
  particleHeightWidth: flag,
} satisfies Record<string, Read<unknown>>;

/** The settings of one emitter, by the names that they have in its configuration. */
export type ParticleProperty = { -readonly [Key in keyof typeof keys]: ReturnType<(typeof keys)[Key]> };

/** This many particles a second would fill an emitter in a single step. */
const maxPerSecond = maxParticles / 0.016;

/** Reads every key; one that is missing or makes no sense is an error. */
export function ParseConfig(emitter: XmlElement): ParticleProperty {
  const config = {} as Record<string, unknown>;
  for (const [key, read] of Object.entries(keys)) config[key] = read(emitter, key);
  const property = config as ParticleProperty;
  for (const key of ['emitterEmitRate', 'emitterEmitRateVariance'] as const)
    for (const { x } of property[key].GetList())
      if (Math.abs(x) > maxPerSecond) throw new Error(`${key} ${x} is more than can ever be shown`);
  const { emitterEmitProxy: shape, emitterPointW: columns, emitterPointH: rows } = property;
  const points = Math.max(1, columns) * (shape === EnumEmitProxy.E_AREA ? Math.max(1, rows) : 1);
  if (points > maxParticles) throw new Error(`${points} emit points are more than can ever be shown`);
  return property;
}
