import { events, frameEvents } from '#platform/events';
import { Program } from '#platform/program';

const breathSeconds = 4;
/** The eyes are shut once in each breath: at this moment, for this long, both as shares of a breath. */
const blinkAtShare = 0.6;
const blinkLengthShare = 0.035;

/**
 * Moves the parts of a picture, and shuts its eyes. The texture has the picture in its upper 8/9, and below it a strip
 * that says how. Positions are shares of the texture's width and height; the picture is divided into cells of 16 × 16
 * pixels.
 *
 * At the left of the strip are two maps of distances, with a pixel for each cell. One is multiplied by the sine of the
 * breath's angle (`uTurn.x`), the other by 1 minus its cosine (`uTurn.y`). Red is the distance across, green the one
 * down, where 128 is none; blue is their scale, in 1/1020 of the texture.
 *
 * Two patches of colour follow: the cell of the eyes and the number of columns, then the number of rows. At the right
 * the strip has the shut eyes.
 */
const shaderSource = `
  const float pictureHeight = 8. / 9.;
  const vec2 sineMap = vec2(1. / 32., 11. / 12.);
  const vec2 cosineMap = vec2(5. / 32., 11. / 12.);
  const vec2 eyesPatch = vec2(9. / 32., 17. / 18.);
  const vec2 rowsPatch = vec2(11. / 32., 17. / 18.);
  const vec2 shutEyes = vec2(.75, 17. / 18.);
  const vec2 maxEyesReach = vec2(.24, .05);
  const float noDistance = 128. / 255.;
  const float distanceUnit = 255. / 127. * 255. / 1020.;

  uniform vec2 uTurn;
  uniform float uShut;

  vec4 shutEyesAt(vec2 at) {
    vec3 eyes = floor(texel(eyesPatch).xyz * 255. + .5);
    float columns = eyes.z;
    if (columns < 1.) return vec4(0.);
    float rows = floor(texel(rowsPatch).x * 255. + .5);
    vec2 fromEyes = at - vec2(eyes.x / columns, eyes.y / rows * pictureHeight);
    bool isOutside = abs(fromEyes.x) > maxEyesReach.x || abs(fromEyes.y) > maxEyesReach.y;
    return isOutside ? vec4(0.) : texel(shutEyes + fromEyes);
  }

  vec4 shade(vec2 at, vec4 color) {
    vec2 cell = at / 16.;
    vec4 sine = texel(cell + sineMap);
    vec4 cosine = texel(cell + cosineMap);
    vec2 offset = (sine.xy - noDistance) * uTurn.x + (cosine.xy - noDistance) * uTurn.y;
    vec2 from = at + offset * distanceUnit * sine.z;
    vec4 seen = from.y > pictureHeight ? vec4(0.) : texel(from);
    if (uShut > 0.) {
      vec4 shut = shutEyesAt(at);
      seen = seen * (1. - shut.a) + shut;
    }
    return seen * color;
  }`;

let program: Program | undefined;
let breathStartedAt = 0;

function UpdateUniforms(): void {
  const breaths = (performance.now() - breathStartedAt) / 1000 / breathSeconds;
  const angle = breaths * Math.PI * 2;
  program!.set('uTurn', new Float32Array([Math.sin(angle), 1 - Math.cos(angle)]));
  program!.set('uShut', Math.abs((breaths % 1) - blinkAtShare) < blinkLengthShare / 2 ? 1 : 0);
}

/** A shader for figures of a single picture that breathe. All share it, so that body, wings and cloak move together. */
export const Sway = {
  GetProgram(): Program {
    if (!program) {
      program = new Program('sway', shaderSource, {
        uTurn: { value: new Float32Array(2), type: 'vec2<f32>' },
        uShut: { value: 0, type: 'f32' },
      });
      events.on(frameEvents.beforeUpdate, UpdateUniforms);
    }
    return program;
  },

  /** Restarts the breath for a figure that has just appeared, which begins with the picture as it is drawn. */
  Restart(): void {
    breathStartedAt = performance.now();
  },
};
