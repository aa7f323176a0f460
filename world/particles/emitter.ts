import type { ParticlePicture } from './pictures.ts';

/** Pictures with several phases of a tumbling particle side by side: their number, and the width of each. */
export const strips: Partial<Record<ParticlePicture, { size: number; frames: number }>> = {
  petal: { size: 24, frames: 6 },
  leaf: { size: 32, frames: 6 },
};

/** Defaults of the settings with a single value. */
const singleDefaults = {
  emitterRotateZAxisSpeed: 0,
  emitterRotateXAxis: 0,
  emitterEmitProxy: 0,
  emitterPointW: 0,
  emitterPointH: 0,
  emitterMoveProxy: 0,
  emitterPreFrame: 0,
  emitterBlendFuncSource: 0x302,
  emitterBlendFuncDestination: 0x303,
  emitterLifeSpan: 0,
  particleColor: 'color:0,255,255,255',
  particleAlpha: 'alpha:0,100',
  particleBindEmitter: 0,
  particleTurnX: 0,
  particleTurnY: 0,
  particleAngle: '0,0',
  particleTextureAtlasFPS: 0,
  particleTextureAtlasStartFrame: 0,
  particleSingle: 0,
  particleHeightWidth: 0,
};

/** Defaults of the settings that may change during a life. A single number holds for all of it. */
const keyedDefaults = {
  emiterLineLength: 0,
  emitterCircleRadiusX: 0,
  emitterCircleRadiusY: 0,
  emitterAreaWidth: 0,
  emitterAreaHeigth: 0,
  emitterParticleLifeSpan: 10,
  emitterParticleLifeSpanVariance: 0,
  emitterEmitRate: 10,
  emitterEmitRateVariance: 0,
  emitterWidth: 16,
  emitterWidthVariance: 0,
  emitterHeight: 16,
  emitterHeightVariance: 0,
  emitterAngle: 0,
  emitterAngleVariance: 0,
  emitterRotation: 0,
  emitterRotationVariance: 0,
  emitterXOffset: 0,
  emitterXOffsetVariance: 0,
  emitterYOffset: 0,
  emitterYOffsetVariance: 0,
  emitterVisibility: 100,
  emitterSpeed: 0,
  emitterSpeedVariance: 0,
  emitterGravityX: 0,
  emitterGravityXVariance: 0,
  emitterGravityY: 0,
  emitterGravityYVariance: 0,
  emitterRadialAcceleration: 0,
  emitterRadialAccelerationVariance: 0,
  emitterTangentialAcceleration: 0,
  emitterTangentialAccelerationVariance: 0,
  emitterMaxRadius: 0,
  emitterMaxRadiusVariance: 0,
  emitterMinRadius: 0,
  emitterMinRadiusVariance: 0,
  emitterRotatePerSecond: 0,
  emitterRotatePerSecondVariance: 0,
  particleWidthPer: 100,
  particleHeightPer: 100,
  particleSpeedPer: 100,
  particleGravityXPer: 100,
  particleGravityYPer: 100,
  particleRotationPer: 100,
};

type Settings = { [Key in keyof typeof singleDefaults]?: number | string } & {
  [Key in keyof typeof keyedDefaults]?: number | string;
};

export interface Emitter {
  picture: ParticlePicture;
  settings: Record<string, number | string>;
}

/** Creates an emitter from the settings that differ from the defaults. Angles and heights count downward. */
export function emitter(name: string, picture: ParticlePicture, settings: Settings): Emitter {
  const values = Object.entries({ ...keyedDefaults, ...settings }).map(([key, value]) => [
    key,
    key in keyedDefaults && typeof value === 'number' ? `0,${value}` : value,
  ]);
  return { picture, settings: { emitterName: name, ...singleDefaults, ...Object.fromEntries(values) } };
}

/** Adds the light of the particles to the background. */
export const additive = { emitterBlendFuncDestination: 1 } as const;

/** Colours over a particle's life, as "percent,red,green,blue" joined by ";". */
export const colors = (keys: string) => ({ particleColor: `color:${keys}@colorSource:0@colorBindData:1` });

/** Gives each particle one of the colours at random. */
export const randomColour = (...keys: string[]) => ({
  particleColor: `color:${keys.map((key, i) => `${i},${key}`).join(';')}@colorSource:1@colorBindData:1`,
});

/** Opacity over a particle's life; with `times` it runs through several times. */
export const fade = (keys: string, times = 1) => ({
  particleAlpha: `alpha:${keys}@alphaSource:0@alphaBindData:${times}`,
});

const element = ({ picture, settings }: Emitter): string => {
  const strip = strips[picture];
  const frames = Array.from(
    { length: strip?.frames ?? 0 },
    (_, i) => `<SubTexture name="${i}" x="${i * strip!.size}" y="0" width="${strip!.size}" height="${strip!.size}"/>`,
  );
  return [
    '  <particleEmitterConfig>',
    `    <particleTexture value="${picture}.png"/>`,
    ...Object.entries(settings).map(([key, value]) => `    <${key} value="${value}"/>`),
    ...(strip ? [`    <TextureAtlas>${frames.join('')}</TextureAtlas>`] : []),
    '  </particleEmitterConfig>',
  ].join('\n');
};

/** An effect in the form that the client reads. */
export const textOf = (emitters: readonly Emitter[]): string =>
  `<particles>\n${emitters.map(element).join('\n')}\n</particles>\n`;
