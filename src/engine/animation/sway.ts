import { events, frameEvents } from '#platform/events';
import { Program } from '#platform/program';

/** Seconds of a breath. */
const breath = 4;
/** The part of a breath in which eyes are shut, as they are drawn. */
const [shutAt, shutFor] = [0.6, 0.035];

/**
 * A picture that breathes carries its own ways below it: how far each place goes with the sine of the breath at the left,
 * with one less its cosine beside it, as shares of the sheet. At the right are its shut eyes, and before them their place.
 */
const source = `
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
let began = 0;

function Turn(): void {
  const moment = (performance.now() - began) / 1000 / breath;
  const turn = moment * Math.PI * 2;
  program!.set('uTurn', new Float32Array([Math.sin(turn), 1 - Math.cos(turn)]));
  program!.set('uShut', Math.abs((moment % 1) - shutAt) < shutFor / 2 ? 1 : 0);
}

/** Everybody breathes with one program, so that body, wings and cloak go together. */
export const Sway = {
  GetProgram(): Program {
    if (!program) {
      program = new Program('sway', source, {
        uTurn: { value: new Float32Array(2), type: 'vec2<f32>' },
        uShut: { value: 0, type: 'f32' },
      });
      events.on(frameEvents.beforeUpdate, Turn);
    }
    return program;
  },

  /** From the picture as it is drawn: for who has just come to stand there. */
  Begin(): void {
    began = performance.now();
  },
};
