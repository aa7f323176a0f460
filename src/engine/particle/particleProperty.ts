/*
 * Turns one emitter element of a configuration into typed settings. A table pairs each key with
 * the function that reads it; ParseConfig runs through the table and then checks the limits on
 * emit rates and emit points. The readers are thin layers over ParseUtil that differ in units and
 * sign, and the type of the settings is derived from the table, so a new setting needs only a new
 * entry there.
 */
import { ParseUtil } from './parseUtil';
import { EnumEmitProxy, maxParticles } from './particleEnums';
import { ParticleVariance } from './particleVariance';
import type { XmlElement } from './xmlElement';

const { V_PERCENT, V_DEGREE, V_TENPERCENT, L_LIFETENPER, L_LIFEPER, L_NORMAL } = ParticleVariance;

/**
 * The tag is the key from the table itself, so the keys must be spelled just as the configurations
 * spell them, odd spellings included.
 */
type Reader<T> = (element: XmlElement, tag: string) => T;

/**
 * Passed on without its object, as is the integer reader below, so these two functions can't rely
 * on `this`.
 */
const readText: Reader<string> = ParseUtil.GetStringValue;
const readInteger: Reader<number> = ParseUtil.GetIntValue;
/**
 * Any integer other than 0 counts as true, 2 and -1 included.
 */
const readFlag: Reader<boolean> = (element, tag) => ParseUtil.GetIntValue(element, tag) !== 0;
/**
 * The text is first read as an integer and then translated, and an unknown code is an error:
 * "0x308" becomes 776, which is refused.
 */
const readBlendFactor: Reader<number> = (element, tag) => ParseUtil.GetBlendFunc(ParseUtil.GetIntValue(element, tag));
/**
 * Fixes the two unit types once and returns a reader that has the same shape as the plain ones.
 */
const keyframeReader =
  (valueType?: number, lifeType?: number): Reader<ParticleVariance> =>
  (element, tag) =>
    ParseUtil.GetParticleVariance(element, tag, valueType, lifeType);

/** Configurations count their y downward, the scene upward. */
const invertY =
  (read: Reader<ParticleVariance>): Reader<ParticleVariance> =>
  (element, tag) => {
    // InverseValue changes the object in place, so the value itself is returned and not the result
    // of the call. In the table the base values are wrapped, while their variances are read as
    // they stand.
    const value = read(element, tag);
    value.InverseValue();
    return value;
  };

/**
 * These four differ only in the units of the values and of the life in their keyframes.
 */
const readNumbers = keyframeReader();
const readAngles = keyframeReader(V_DEGREE);
const readTenths = keyframeReader(V_TENPERCENT, L_LIFETENPER);
const readLifeFactors = keyframeReader(V_PERCENT, L_LIFEPER);

/** How each key of an emitter is read, in their order. */
const settingReaders = {
  emitterName: readText,
  /** Radians. */
  emitterRotateZAxisSpeed: (element: XmlElement, tag: string) =>
    0 - (ParseUtil.GetFloatValue(element, tag) * Math.PI) / 180,
  emitterRotateXAxis: readFlag,
  emitterEmitProxy: readInteger,
  emitterPointW: readInteger,
  emitterPointH: readInteger,
  emiterLineLength: readNumbers,
  emitterCircleRadiusX: readNumbers,
  emitterCircleRadiusY: readNumbers,
  emitterAreaWidth: readNumbers,
  emitterAreaHeigth: readNumbers,
  emitterMoveProxy: readInteger,
  emitterPreFrame: readInteger,
  emitterBlendFuncSource: readBlendFactor,
  emitterBlendFuncDestination: readBlendFactor,
  /** Seconds; an emitter without an end has the largest number. */
  emitterLifeSpan: (element: XmlElement, tag: string) =>
    ParseUtil.GetFloatValue(element, tag) * 0.1 || Number.MAX_VALUE,
  emitterParticleLifeSpan: readTenths,
  emitterParticleLifeSpanVariance: readTenths,
  emitterEmitRate: readNumbers,
  emitterEmitRateVariance: readNumbers,
  emitterWidth: readNumbers,
  emitterWidthVariance: readNumbers,
  emitterHeight: readNumbers,
  emitterHeightVariance: readNumbers,
  emitterAngle: invertY(readAngles),
  emitterAngleVariance: readAngles,
  emitterRotation: invertY(readAngles),
  emitterRotationVariance: readAngles,
  emitterXOffset: readNumbers,
  emitterXOffsetVariance: readNumbers,
  emitterYOffset: invertY(readNumbers),
  emitterYOffsetVariance: readNumbers,
  emitterVisibility: keyframeReader(V_PERCENT),
  emitterSpeed: readNumbers,
  emitterSpeedVariance: readNumbers,
  emitterGravityX: readNumbers,
  emitterGravityXVariance: readNumbers,
  emitterGravityY: invertY(readNumbers),
  emitterGravityYVariance: readNumbers,
  emitterRadialAcceleration: readNumbers,
  emitterRadialAccelerationVariance: readNumbers,
  emitterTangentialAcceleration: readNumbers,
  emitterTangentialAccelerationVariance: readNumbers,
  emitterMaxRadius: readNumbers,
  emitterMaxRadiusVariance: readNumbers,
  emitterMinRadius: readNumbers,
  emitterMinRadiusVariance: readNumbers,
  emitterRotatePerSecond: invertY(readAngles),
  emitterRotatePerSecondVariance: readAngles,
  particleWidthPer: readLifeFactors,
  particleHeightPer: readLifeFactors,
  particleSpeedPer: readLifeFactors,
  particleGravityXPer: readLifeFactors,
  particleGravityYPer: readLifeFactors,
  particleRotationPer: readLifeFactors,
  particleColor: readText,
  particleAlpha: readText,
  particleBindEmitter: readFlag,
  particleTurnX: readFlag,
  particleTurnY: readFlag,
  particleAngle: invertY(keyframeReader(V_DEGREE, L_NORMAL)),
  particleTextureAtlasFPS: readInteger,
  particleTextureAtlasStartFrame: readInteger,
  particleSingle: readFlag,
  particleHeightWidth: readFlag,
} satisfies Record<string, Reader<unknown>>;

/** The settings of one emitter, by the names that they have in its configuration. */
export type ParticleProperty = {
  /**
   * Each setting has the type that its reader returns, such as number for readInteger, so
   * exchanging a reader in the table changes the type for every user of the setting.
   */
  -readonly [Key in keyof typeof settingReaders]: ReturnType<(typeof settingReaders)[Key]>;
};

/** This many particles a second would fill an emitter in a single step. */
const maxEmitRate = maxParticles / 0.016;

/** Reads every key; one that is missing or makes no sense is an error. */
export function ParseConfig(emitter: XmlElement): ParticleProperty {
  const config = {} as Record<string, unknown>;
  // Some readers also convert: an emitterLifeSpan of 25 becomes 2.5 seconds, while 0 gives 0 ||
  // Number.MAX_VALUE and so an emitter without an end.
  for (const [key, read] of Object.entries(settingReaders)) config[key] = read(emitter, key);
  // The compiler can't check this cast. It holds because the loop has filled in every key of the
  // table.
  const property = config as ParticleProperty;
  // Looks at each keyframe and ignores the sign. 16384 / 0.016 is 1024000, so rates of 1e12 and
  // -1e12 are both refused.
  for (const key of ['emitterEmitRate', 'emitterEmitRateVariance'] as const)
    for (const { x } of property[key].GetList())
      if (Math.abs(x) > maxEmitRate) throw new Error(`${key} ${x} is more than can ever be shown`);
  const { emitterEmitProxy: shape, emitterPointW: columns, emitterPointH: rows } = property;
  // Rows count only for an area, and a count below 1 is taken as 1. An area of 200 by 100 has
  // 20000 points and is refused, since 16384 is the limit; a line with the same numbers has 200
  // and passes.
  const points = Math.max(1, columns) * (shape === EnumEmitProxy.E_AREA ? Math.max(1, rows) : 1);
  if (points > maxParticles) throw new Error(`${points} emit points are more than can ever be shown`);
  return property;
}
