/**
 * The shaders of the filters. Each defines `vec4 look(vec2 p, vec4 tint)`: the colour for a texture coordinate and the
 * node's tint. `T(p)` reads the texture. Colours aren't premultiplied here.
 */

const offsetsDeclaration = 'uniform vec2 u_TextureCoordOffset[25];';

/**
 * Returns a shader for a square of 25 samples. In GLSL, `c` begins as `first`, `step` changes it for each sample `s`,
 * and `last` is the result.
 */
const squareSampleShader = (first: string, step: string, last = 'c') => `${offsetsDeclaration}
  vec4 look(vec2 p, vec4 tint) {
    vec4 c = ${first};
    for (int i = 0; i < 25; i++) { vec4 s = T(p + u_TextureCoordOffset[i]); ${step} }
    return ${last};
  }`;

/**
 * None of these compiles alone: `WrapFilterCode` supplies `T` and `straight`, limits the result to
 * 0 to 1 and multiplies it by its alpha. The constants keep an evenly coloured area unchanged:
 * SHARPEN takes 25 samples from 26 times the middle one, and the weights of GAUSSIAN_BLUR add up
 * to 25 per axis (1+2+3+4+5+4+3+2+1), hence 625. In BURL, samples beyond the radius weigh 0; with
 * a `sampleNum` of 7, indices 0 to 14 span the whole width, and above 15.5 the 32 steps no longer
 * reach the far edge. Entries that ignore `tint` drop the node's colour and opacity.
 */
export const FilterCode = {
  GRAY_SCALE_FRAGMENT_SHADER: `
    vec4 look(vec2 p, vec4 tint) {
      vec4 c = T(p);
      return vec4(vec3(dot(c.rgb, vec3(.299, .587, .114))), c.a);
    }`,

  SEPIA_FRAGMENT_SHADER: `
    uniform float u_degree;
    vec4 look(vec2 p, vec4 tint) {
      vec4 c = T(p);
      vec3 sepia = vec3(
        dot(c.rgb, vec3(.393, .769, .189)),
        dot(c.rgb, vec3(.349, .686, .168)),
        dot(c.rgb, vec3(.272, .534, .131)));
      return vec4(mix(c.rgb, sepia, u_degree), c.a);
    }`,

  NEGATIVE: 'vec4 look(vec2 p, vec4 tint) { return vec4(1. - T(p).rgb, 1.); }',

  MEDIAN_BLUR: squareSampleShader('vec4(0.)', 'c += s;', 'c / 25.'),
  SHARPEN: squareSampleShader('26. * T(p)', 'c -= s;'),
  DILATE: squareSampleShader('vec4(0.)', 'c = max(c, s);'),
  ERODE: squareSampleShader('vec4(1.)', 'c = min(c, s);'),

  GAUSSIAN_BLUR: `
    vec4 look(vec2 p, vec4 tint) {
      vec4 sum = vec4(0.);
      for (float i = -4.; i <= 4.; i++)
        for (float j = -4.; j <= 4.; j++)
          sum += T(p + vec2(i, j) * vec2(.00075, .00133)) * (5. - abs(i)) * (5. - abs(j));
      return sum / 625.;
    }`,

  /** A blur with a variable radius, over up to 32 by 32 samples. */
  BURL: `
    uniform vec2 resolution;
    uniform float blurRadius;
    uniform float sampleNum;
    vec4 look(vec2 p, vec4 tint) {
      if (blurRadius <= 0. || sampleNum <= 1.) return T(p) * tint;
      float r = blurRadius;
      float span = r / sampleNum;
      vec4 sum = vec4(0.);
      float total = 0.;
      for (int i = 0; i < 32; i++)
        for (int j = 0; j < 32; j++) {
          float x = float(i) * span - r;
          float y = float(j) * span - r;
          float weight = max(r - abs(x), 0.) * max(r - abs(y), 0.);
          sum += T(p + vec2(x, y) / resolution) * weight;
          total += weight;
        }
      return sum / total * tint;
    }`,

  /** An outline around opaque parts. */
  MIAOBIAN_HASALPHA: `
    uniform float outlineSize;
    uniform vec3 outlineColor;
    uniform vec2 textureSize;
    uniform vec3 foregroundColor;
    vec4 look(vec2 p, vec4 tint) {
      vec4 c = T(p) * vec4(foregroundColor, 1.);
      if (c.a >= .5) return tint * c;
      for (int i = 0; i < 12; i++) {
        float angle = float(i) * 30. * .01745329252;
        if (T(p + outlineSize * vec2(cos(angle), sin(angle)) / textureSize).a >= .5) return tint * vec4(outlineColor, 1.);
      }
      return tint * c;
    }`,

  LIGHT_EXTRACTION: `
    uniform float u_bloomThreshold;
    vec4 look(vec2 p, vec4 tint) {
      return clamp((tint * T(p) - u_bloomThreshold) / (1. - u_bloomThreshold), 0., 1.);
    }`,

  /** Adds the bright parts in the second texture to the picture. */
  BLOOM_BLEND_TEXTURES: `
    uniform sampler2D u_BlurTex;
    uniform float u_BloomIntensity;
    uniform float u_BloomSaturation;
    uniform float u_BaseIntensity;
    uniform float u_BaseSaturation;
    vec4 saturated(vec4 c, float saturation) {
      return mix(vec4(dot(c, vec4(.3, .59, .11, 1.))), c, saturation);
    }
    vec4 look(vec2 p, vec4 tint) {
      vec4 bloom = saturated(straight(texture2D(u_BlurTex, p)), u_BloomSaturation) * u_BloomIntensity;
      vec4 base = saturated(T(p), u_BaseSaturation) * u_BaseIntensity;
      return base * (1. - clamp(bloom, 0., 1.)) + bloom;
    }`,

  WAVE_FULL: `
    precision highp float;
    uniform float time;
    uniform vec2 resolution;
    float height(vec2 q) {
      float sum = 0.;
      for (int k = 0; k < 18; k++) {
        float angle = float(k) * 2. * 3.1415926535897932 / 7.;
        float x = q.x + cos(angle) * time * .2 + time * .3;
        float y = q.y - sin(angle) * time * .2 + time * .3;
        sum += .6 * cos(5. * (x * cos(angle) - y * sin(angle)));
      }
      return cos(sum);
    }
    vec4 look(vec2 p, vec4 tint) {
      float here = height(p);
      vec2 slope = vec2(
        here - height(p + vec2(resolution.x / 100., 0.)),
        here - height(p + vec2(0., resolution.y / 100.)));
      return vec4(T(clamp(p + .3 * slope / 100., 0., 1.)).rgb, 1.);
    }`,

  /** A flickering glow around bright parts. */
  GLOWFILTER: `
    uniform float u_time;
    vec4 look(vec2 p, vec4 tint) {
      vec4 sum = vec4(0.);
      for (float k = -4.; k <= 4.; k++) {
        float far = abs(k);
        float weight = far < 1. ? .16 : far < 2. ? .15 : far < 3. ? .12 : far < 4. ? .09 : .05;
        float b = k * .001953125;
        sum += weight * (T(p + vec2(b, 0.)) + T(p + vec2(0., b)));
      }
      return sum * abs(sin(u_time)) + T(p);
    }`,

  POINTLIGHT: `
    uniform vec2 u_lightPosition;
    uniform vec2 u_textureSize;
    uniform float u_radius;
    uniform float u_spot;
    vec4 look(vec2 p, vec4 tint) {
      float reach = pow(u_radius / u_textureSize.y * u_textureSize.x / u_textureSize.y, .2);
      float light = 1. - min(pow(distance(u_lightPosition, p), .2), reach) / reach;
      light += smoothstep(0., .5, light) * u_spot;
      light = max(light, .2 * u_spot);
      vec4 c = T(p);
      return vec4(c.rgb * light, c.a);
    }`,
} as const;

/** Wraps such a shader, and converts from and to the renderer's premultiplied colours. */
export const WrapFilterCode = (code: string): string => `
  vec4 straight(vec4 c) { return c.a > 0. ? vec4(c.rgb / c.a, c.a) : vec4(0.); }
  vec4 T(vec2 p) { return straight(texel(p)); }
  ${code}
  vec4 shade(vec2 at, vec4 color) {
    vec4 c = clamp(look(at, straight(color)), 0., 1.);
    return vec4(c.rgb * c.a, c.a);
  }`;
