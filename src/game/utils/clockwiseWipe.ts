import { UIRes } from '#engine/ui/base/uiRes';
import { Program } from '#platform/program';
import { Sprite } from '#platform/sprite';

/** The red part of the sprite's colour says how much of the picture is visible. */
const source = `uniform vec4 uFrame;
vec4 shade(vec2 at, vec4 color) {
  vec2 from = (at - uFrame.xy) / uFrame.zw - .5;
  float turn = atan(-from.x, from.y) / 6.2831853 + .5;
  float wiped = 1. - color.r / max(color.a, .004);
  vec4 veil = texel(at);
  return vec4(veil.rgb, veil.a * 1.25) * color.a * smoothstep(wiped - .004, wiped + .004, turn);
}`;
const programs = new Map<string, Program>();

/** A program for each picture, since it needs the picture's place in the atlas. */
function WipeProgramOf(url: string): Program {
  const existingProgram = programs.get(url);
  if (existingProgram) return existingProgram;
  const program = new Program(`sweep-${programs.size}`, source, { uFrame: { value: [0, 0, 1, 1], type: 'vec4<f32>' } });
  programs.set(url, program);
  return program;
}

/** A picture that disappears clockwise around its middle, from the top. Flipped, it appears in the same way. */
export class ClockwiseWipe extends Sprite {
  constructor(url: string) {
    super();
    UIRes.ApplyWhenLoaded(url, this, (frame) => {
      const { x0, y0, x2, y2 } = frame.cut(false, false).uvs;
      const program = WipeProgramOf(url);
      program.set('uFrame', [x0, y0, x2 - x0, y2 - y0]);
      this.shader = program;
      this.frame = frame;
    });
  }

  /** Sets how much of it is visible. */
  SetPercentage(percent: number): void {
    this.visible = percent > 0;
    this.color = Math.round((Math.min(100, percent) * 255) / 100) * 0x10000;
  }
}
