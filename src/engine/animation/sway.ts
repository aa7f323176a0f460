import { events, frameEvents } from '#platform/events';
import { Program } from '#platform/program';

/** Seconds of a breath. */
const breath = 4;

/**
 * A picture that breathes carries its own ways below it: how far each place goes with the sine of the breath at the left,
 * with one less its cosine beside it, as shares of the sheet.
 */
const source = `
  uniform vec2 uTurn;
  vec4 shade(vec2 at, vec4 color) {
    vec2 place = at / 16.;
    vec4 sine = texel(place + vec2(1. / 32., 11. / 12.));
    vec4 rest = texel(place + vec2(5. / 32., 11. / 12.));
    vec2 way = (sine.xy - 128. / 255.) * uTurn.x + (rest.xy - 128. / 255.) * uTurn.y;
    vec2 from = at + way * (255. / 127. * 255. / 1020.) * sine.z;
    return from.y > 8. / 9. ? vec4(0.) : texel(from) * color;
  }`;

let program: Program | undefined;
let began = 0;

function Turn(): void {
  const turn = ((performance.now() - began) / 1000 / breath) * Math.PI * 2;
  program!.set('uTurn', new Float32Array([Math.sin(turn), 1 - Math.cos(turn)]));
}

/** Everybody breathes with one program, so that body, wings and cloak go together. */
export const Sway = {
  GetProgram(): Program {
    if (!program) {
      program = new Program('sway', source, { uTurn: { value: new Float32Array(2), type: 'vec2<f32>' } });
      events.on(frameEvents.beforeUpdate, Turn);
    }
    return program;
  },

  /** From the picture as it is drawn: for who has just come to stand there. */
  Begin(): void {
    began = performance.now();
  },
};
