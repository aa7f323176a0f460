/*
 * Builds shader programs from named fragment sources and hands them out by getter. A getter closes
 * over its name, source and uniforms, and builds nothing until it is called; later calls find the
 * program in the cache. The users of one getter therefore hold the same `Program` object, and must
 * set their uniforms before drawing instead of counting on earlier values.
 */
import { Program } from '#platform/program';
import { FilterCode, WrapFilterCode } from './filterCode';

export const filterPrefix = 'Custom_Filter_';

const programCache = new Map<string, Program>();

type UniformType = 'f32' | 'vec2<f32>' | 'vec3<f32>';
const componentCounts = { f32: 1, 'vec2<f32>': 2, 'vec3<f32>': 3 } as const;

const floatUniform = { type: 'f32' } as const;
const vec2Uniform = { type: 'vec2<f32>' } as const;
const vec3Uniform = { type: 'vec3<f32>' } as const;
const offsetUniforms = { u_TextureCoordOffset: { type: 'vec2<f32>', size: 25 } } as const;

/** Returns a getter for a shader, which is built on first use and then shared. */
const ProgramGetter =
  (
    name: string,
    code: keyof typeof FilterCode,
    uniforms: Record<string, { type: UniformType; size?: number }> = {},
    secondTexture?: string,
  ) =>
  (): Program => {
    // The name alone makes the key. Two getters with the same name would share whichever program
    // was built first, even if their code or uniforms differ.
    const key = filterPrefix + name;
    let program = programCache.get(key);
    if (!program) {
      const values = Object.entries(uniforms).map(([uniform, { type, size = 1 }]) => {
        // An offset uniform of type `vec2<f32>` and size 25 gets 2 * 25 = 50 floats, a plain
        // `vec2<f32>` gets 2, and an `f32` gets the number 0 instead of an array.
        const length = componentCounts[type] * size;
        // The array is made here, not in the shared constants such as `vec2Uniform`, or else
        // programs with the same constant would overwrite each other's values.
        return [uniform, { type, size, value: length > 1 ? new Float32Array(length) : 0 }];
      });
      program = new Program(key, WrapFilterCode(FilterCode[code]), Object.fromEntries(values), secondTexture);
      // Stored only after the constructor has returned, so if it throws, the next call tries
      // again.
      programCache.set(key, program);
    }
    return program;
  };

export const Programs = {
  GetGrayScaleProgram: ProgramGetter('GrayScale', 'GRAY_SCALE_FRAGMENT_SHADER'),
  GetSpeciaProgram: ProgramGetter('Specia', 'SEPIA_FRAGMENT_SHADER', { u_degree: floatUniform }),
  GetNegativeProgram: ProgramGetter('Negative', 'NEGATIVE'),
  GetSharpenProgram: ProgramGetter('Sharpen', 'SHARPEN', offsetUniforms),
  GetDilateProgram: ProgramGetter('Dilate', 'DILATE', offsetUniforms),
  GetErodeProgram: ProgramGetter('Erode', 'ERODE', offsetUniforms),
  GetStrokeAlpha: ProgramGetter('StrokeAlpha', 'MIAOBIAN_HASALPHA', {
    outlineSize: floatUniform,
    outlineColor: vec3Uniform,
    textureSize: vec2Uniform,
    foregroundColor: vec3Uniform,
  }),
  GetLightExtractionProgram: ProgramGetter('Light_Extraction', 'LIGHT_EXTRACTION', { u_bloomThreshold: floatUniform }),
  GetBloomBlendTextureProgram: ProgramGetter(
    'BloomBlendTexture',
    'BLOOM_BLEND_TEXTURES',
    {
      u_BloomIntensity: floatUniform,
      u_BloomSaturation: floatUniform,
      u_BaseIntensity: floatUniform,
      u_BaseSaturation: floatUniform,
    },
    'u_BlurTex',
  ),
  GetMedianBlurProgram: ProgramGetter('MedianBlur', 'MEDIAN_BLUR', offsetUniforms),
  GetGaussianBlurProgram: ProgramGetter('GaussianBlur', 'GAUSSIAN_BLUR'),
  GetWaveFullProgram: ProgramGetter('WaveFull', 'WAVE_FULL', { time: floatUniform, resolution: vec2Uniform }),
  GetGlowFilterProgram: ProgramGetter('GlowFilter', 'GLOWFILTER', { u_time: floatUniform }),
  GetPointLightProgram: ProgramGetter('PointLight', 'POINTLIGHT', {
    u_lightPosition: vec2Uniform,
    u_textureSize: vec2Uniform,
    u_radius: floatUniform,
    u_spot: floatUniform,
  }),
  GetWinterBlurProgram: ProgramGetter('WinterBlur', 'BURL', {
    resolution: vec2Uniform,
    blurRadius: floatUniform,
    sampleNum: floatUniform,
  }),
};
