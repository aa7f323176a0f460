import { Program } from '#platform/program';
import { FilterCode, Straight } from './filterCode';

export const filterPrefix = 'Custom_Filter_';

const cache = new Map<string, Program>();

type Kind = 'f32' | 'vec2<f32>' | 'vec3<f32>';
const lengths = { f32: 1, 'vec2<f32>': 2, 'vec3<f32>': 3 } as const;

const number = { type: 'f32' } as const;
const pair = { type: 'vec2<f32>' } as const;
const color = { type: 'vec3<f32>' } as const;
const square = { u_TextureCoordOffset: { type: 'vec2<f32>', size: 25 } } as const;

/** Returns a getter for a shader, which is built on first use and then shared. */
const Builder =
  (
    name: string,
    code: keyof typeof FilterCode,
    uniforms: Record<string, { type: Kind; size?: number }> = {},
    second?: string,
  ) =>
  (): Program => {
    const key = filterPrefix + name;
    let program = cache.get(key);
    if (!program) {
      const values = Object.entries(uniforms).map(([uniform, { type, size = 1 }]) => {
        const length = lengths[type] * size;
        return [uniform, { type, size, value: length > 1 ? new Float32Array(length) : 0 }];
      });
      program = new Program(key, Straight(FilterCode[code]), Object.fromEntries(values), second);
      cache.set(key, program);
    }
    return program;
  };

export const Programs = {
  GetGrayScaleProgram: Builder('GrayScale', 'GRAY_SCALE_FRAGMENT_SHADER'),
  GetSpeciaProgram: Builder('Specia', 'SEPIA_FRAGMENT_SHADER', { u_degree: number }),
  GetNegativeProgram: Builder('Negative', 'NEGATIVE'),
  GetSharpenProgram: Builder('Sharpen', 'SHARPEN', square),
  GetDilateProgram: Builder('Dilate', 'DILATE', square),
  GetErodeProgram: Builder('Erode', 'ERODE', square),
  GetStrokeAlpha: Builder('StrokeAlpha', 'MIAOBIAN_HASALPHA', {
    outlineSize: number,
    outlineColor: color,
    textureSize: pair,
    foregroundColor: color,
  }),
  GetLightExtractionProgram: Builder('Light_Extraction', 'LIGHT_EXTRACTION', { u_bloomThreshold: number }),
  GetBloomBlendTextureProgram: Builder(
    'BloomBlendTexture',
    'BLOOM_BLEND_TEXTURES',
    { u_BloomIntensity: number, u_BloomSaturation: number, u_BaseIntensity: number, u_BaseSaturation: number },
    'u_BlurTex',
  ),
  GetMedianBlurProgram: Builder('MedianBlur', 'MEDIAN_BLUR', square),
  GetGaussianBlurProgram: Builder('GaussianBlur', 'GAUSSIAN_BLUR'),
  GetWaveFullProgram: Builder('WaveFull', 'WAVE_FULL', { time: number, resolution: pair }),
  GetGlowFilterProgram: Builder('GlowFilter', 'GLOWFILTER', { u_time: number }),
  GetPointLightProgram: Builder('PointLight', 'POINTLIGHT', {
    u_lightPosition: pair,
    u_textureSize: pair,
    u_radius: number,
    u_spot: number,
  }),
  GetWinterBlurProgram: Builder('WinterBlur', 'BURL', { resolution: pair, blurRadius: number, sampleNum: number }),
};
