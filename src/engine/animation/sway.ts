import { events, frameEvents } from '#platform/events';
import { Program } from '#platform/program';

const breathSeconds = 4;
// The eyes blink once in each breath. Both are shares of a breath.
const blinkAtShare = 0.6;
const blinkLengthShare = 0.035;

/**
 * Moves the parts of a picture by four displacement maps, which lie side by side below it in the same texture: across
 * and down, multiplied by the sine of the breath, and again by 1 minus its cosine. A pixel of a map is a cell of 16 × 16
 * pixels. Behind the maps are the number of pixels that 255 stands for and the cell of the picture's closed eyes, then
 * the picture's size in cells; the eyes lie at the right. All numbers are in the alpha: the colours of a compressed
 * picture aren't exact.
 */
const shaderSource = `
  uniform vec2 uTurn;
  uniform float uShut;
  highp float alpha(highp vec2 at) { return texture(uOnly, at).a; }
  highp float number(highp vec2 at) { return floor(alpha(at) * 255. + .5); }
  vec4 shade(vec2 at, vec4 color) {
    highp vec2 cells = vec2(number(vec2(29. / 64., 17. / 18.)), number(vec2(31. / 64., 17. / 18.)));
    highp vec2 size = cells * vec2(16., 18.);
    highp float top = cells.y * 16. + 2.;
    highp vec2 place = (at * size / 16. + vec2(1., top + 1.)) / size;
    highp vec2 next = vec2((cells.x + 2.) / size.x, 0.);
    highp vec4 distances = vec4(
      alpha(place), alpha(place + next), alpha(place + next * 2.), alpha(place + next * 3.)
    ) - 128. / 255.;
    highp vec2 numbers = vec2((cells.x + 2.) * 4. + .5, top + .5);
    highp vec2 way = distances.xy * uTurn.x + distances.zw * uTurn.y;
    highp vec2 from = at + way * (255. / 127.) * number(numbers / size) / size;
    vec4 seen = from.y > 8. / 9. ? vec4(0.) : texture(uOnly, from);
    if (uShut > 0.) {
      highp vec2 eyes = vec2(number((numbers + vec2(1., 0.)) / size), number((numbers + vec2(2., 0.)) / size));
      highp vec2 aside = at - eyes * 16. / size;
      if (eyes.x > 0. && abs(aside.x) < .24 && abs(aside.y) < .05) {
        vec4 shut = texture(uOnly, vec2(.75, 17. / 18.) + aside);
        seen = seen * (1. - shut.a) + shut;
      }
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
