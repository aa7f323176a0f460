import { events, frameEvents } from '#platform/events';
import { Program } from '#platform/program';
import { clearRows, eyesShutMoment, maxEyesReach } from './swayStrip';

const breathSeconds = 4;
/** The share of each breath for which the eyes are shut, around `eyesShutMoment`. */
const blinkLengthShare = 0.035;

/**
 * Moves the parts of a picture, and shuts its eyes. The texture has the picture in its upper 8/9, and below it a strip
 * that says how, written by `withSwayStrip` in world/content/swaying.ts. The picture is divided into cells of 16 × 16
 * pixels. All numbers of the strip are in its alpha, since the colours of a compressed picture aren't exact.
 *
 * At the left of the strip are four maps of distances, with a pixel for each cell and a border: across and down,
 * multiplied by the sine of the breath's angle (`uTurn.x`), and across and down, multiplied by 1 minus its cosine
 * (`uTurn.y`). 128 is none. Three pixels follow: the distance in pixels that 255 stands for, and the column and the row
 * of the eyes, or column 0 if the picture has none.
 *
 * Before the middle of the strip are two patches with the picture's size in cells. At its right are the shut eyes,
 * which reach at most `maxEyesReach` from their middle, in shares of the texture. Unlike the rest they aren't moved:
 * they are drawn where the head is at the moment at which they are shown.
 */
// Places are `highp` where they must hit a single pixel of the strip. `at` comes with the default precision, which has
// only 16 bits on some phones: it may be off by half a pixel, within which picture and distances hardly change. Other
// shaders read their texture by `texel`, which would make all places less precise, so this one reads `uOnly` itself.
const shaderSource = `
  const highp float pictureHeight = 8. / 9.;
  // The middles of the two patches.
  const vec2 columnsPatch = vec2(29. / 64., 17. / 18.);
  const vec2 rowsPatch = vec2(31. / 64., 17. / 18.);
  const vec2 shutEyes = vec2(.75, 17. / 18.);
  const vec2 maxEyesReach = vec2(${maxEyesReach});
  const float cellPx = 16.;
  const float clearRows = ${clearRows}.;
  const float noDistance = 128. / 255.;
  const float distanceUnit = 255. / 127.;

  uniform vec2 uTurn;
  uniform float uShut;

  highp float alphaAt(highp vec2 at) { return texture(uOnly, at).a; }
  highp float numberAt(highp vec2 at) { return floor(alphaAt(at) * 255. + .5); }

  vec4 shutEyesAt(vec2 at, highp vec2 eyesCell, highp vec2 size) {
    highp vec2 fromEyes = at - eyesCell * cellPx / size;
    bool isOutside = eyesCell.x < 1. || abs(fromEyes.x) > maxEyesReach.x || abs(fromEyes.y) > maxEyesReach.y;
    return isOutside ? vec4(0.) : texture(uOnly, shutEyes + fromEyes);
  }

  vec4 shade(vec2 at, vec4 color) {
    highp float columns = numberAt(columnsPatch);
    highp float rows = numberAt(rowsPatch);
    highp vec2 size = vec2(columns, rows / pictureHeight) * cellPx;
    highp float top = rows * cellPx + clearRows;

    highp vec2 firstMapAt = (at * size / cellPx + vec2(1., top + 1.)) / size;
    highp vec2 toNextMap = vec2((columns + 2.) / size.x, 0.);
    highp vec2 sine = vec2(alphaAt(firstMapAt), alphaAt(firstMapAt + toNextMap)) - noDistance;
    highp vec2 cosine = vec2(alphaAt(firstMapAt + toNextMap * 2.), alphaAt(firstMapAt + toNextMap * 3.)) - noDistance;

    highp vec2 toNextPixel = vec2(1. / size.x, 0.);
    highp vec2 maxDistanceAt = vec2((columns + 2.) * 4. + .5, top + .5) / size;
    highp vec2 offset = (sine * uTurn.x + cosine * uTurn.y) * distanceUnit * numberAt(maxDistanceAt) / size;
    highp vec2 from = at + offset;
    vec4 moved = from.y > pictureHeight ? vec4(0.) : texture(uOnly, from);
    if (uShut > 0.) {
      highp vec2 eyesCell = vec2(numberAt(maxDistanceAt + toNextPixel), numberAt(maxDistanceAt + toNextPixel * 2.));
      vec4 shut = shutEyesAt(at, eyesCell, size);
      moved = moved * (1. - shut.a) + shut;
    }
    return moved * color;
  }`;

let program: Program | undefined;
let breathStartedAt = 0;

function UpdateUniforms(): void {
  const breaths = (performance.now() - breathStartedAt) / 1000 / breathSeconds;
  const angle = breaths * Math.PI * 2;
  program!.set('uTurn', new Float32Array([Math.sin(angle), 1 - Math.cos(angle)]));
  program!.set('uShut', Math.abs((breaths % 1) - eyesShutMoment) < blinkLengthShare / 2 ? 1 : 0);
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

  /** Restarts the breath, so that a figure that has just appeared is first shown as it is drawn. */
  Restart(): void {
    breathStartedAt = performance.now();
    // The next picture may be drawn before the next update.
    if (program) UpdateUniforms();
  },
};
