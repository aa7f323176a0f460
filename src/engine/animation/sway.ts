import { events, frameEvents } from '#platform/events';
import { Program } from '#platform/program';

const breathSeconds = 4;
// The eyes blink once in each breath. Both are shares of a breath.
const blinkAtShare = 0.6;
const blinkLengthShare = 0.035;

/**
 * Moves the parts of a picture by two displacement maps, which lie below it in the same texture: the left one is
 * multiplied by the sine of the breath, the other by 1 minus its cosine. Red and green are the offsets across and
 * down, blue is their scale. At the right of the maps are the picture's closed eyes, and between them the pixels with
 * the position of these.
 */
const shaderSource = `
  uniform vec2 uTurn;
  uniform float uShut;
  vec4 lids(vec2 at) {
    vec3 eyes = floor(texel(vec2(9. / 32., 17. / 18.)).xyz * 255. + .5);
    if (eyes.z < 1.) return vec4(0.);
    float rows = floor(texel(vec2(11. / 32., 17. / 18.)).x * 255. + .5);
    vec2 aside = at - vec2(eyes.x / eyes.z, eyes.y / rows * 8. / 9.);
    return abs(aside.x) > .24 || abs(aside.y) > .05 ? vec4(0.) : texel(vec2(.75, 17. / 18.) + aside);
  }
  vec4 shade(vec2 at, vec4 color) {
    vec2 place = at / 16.;
    vec4 sine = texel(place + vec2(1. / 32., 11. / 12.));
    vec4 rest = texel(place + vec2(5. / 32., 11. / 12.));
    vec2 way = (sine.xy - 128. / 255.) * uTurn.x + (rest.xy - 128. / 255.) * uTurn.y;
    vec2 from = at + way * (255. / 127. * 255. / 1020.) * sine.z;
    vec4 seen = from.y > 8. / 9. ? vec4(0.) : texel(from);
    if (uShut > 0.) {
      vec4 shut = lids(at);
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
