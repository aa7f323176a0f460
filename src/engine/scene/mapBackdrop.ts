import { blendOf } from '#platform/blend';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { Program } from '#platform/program';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';

const thumbnailZ = -2;
const footLightZ = 1000;
const veilZ = 999999;
// OpenGL blend factors
const destinationColor = 0x306;
const sourceAlpha = 0x302;
const pulseMs = 3000;

/** Darkens the map, except for an ellipse around the player with a pulsating edge. */
const veilShaderSource = `
  uniform vec2 u_midpos;
  uniform float u_range;
  uniform float u_textw;
  uniform float u_texth;
  vec4 shade(vec2 at, vec4 color) {
    vec2 away = at * vec2(u_textw, u_texth) - u_midpos;
    float far = sqrt(0.4 * away.x * away.x + away.y * away.y);
    return vec4(0., 0., 0., 0.6 * clamp((far - 150.) / (300. - u_range * 50.), 0., 1.));
  }`;
let veilProgram: Program | null = null;

const GetVeilProgram = () =>
  (veilProgram ??= new Program('MapHoleShader', veilShaderSource, {
    u_midpos: { value: new Float32Array(2), type: 'vec2<f32>' },
    u_range: { value: 0, type: 'f32' },
    u_textw: { value: 1, type: 'f32' },
    u_texth: { value: 1, type: 'f32' },
  }));

/** The map's thumbnail below its chunks; for web clients also a dark veil above them, and a light at the player. */
export class MapBackdrop {
  private readonly sprites: Sprite[] = [];
  private veil: Sprite | null = null;
  private footLight: Sprite | null = null;
  private readonly holePosition = new Float32Array(2);

  /**
   * Stretches the thumbnail over the whole map, so that the ground is seen before its chunks have loaded. Mirror
   * images beyond the left and the upper edge fill a window that is larger than the map.
   */
  ShowThumbnail(texture: Texture, showLayer: Node, width: number, height: number): void {
    for (const [x, y] of [
      [0, 0],
      [-width, 0],
      [0, height],
    ]) {
      const sprite = this.AddSprite(texture, showLayer, thumbnailZ);
      sprite.setScale(width / texture.width, height / texture.height);
      sprite.setPosition(x, y);
      sprite.flipX = x < 0;
      sprite.flipY = y > 0;
    }
  }

  ShowVeil(texture: Texture, topLayer: Node, width: number, height: number): void {
    this.veil = this.AddSprite(texture, topLayer, veilZ);
    this.veil.setScale(width / texture.width, height / texture.height);
    const program = GetVeilProgram();
    this.veil.shader = program;
    program.set('u_textw', width);
    program.set('u_texth', height);
  }

  ShowFootLight(texture: Texture, showLayer: Node): void {
    this.footLight = this.AddSprite(texture, showLayer, footLightZ);
    this.footLight.setAnchor(0.5, 0.5);
    this.footLight.blend = blendOf(destinationColor, sourceAlpha);
  }

  private AddSprite(texture: Texture, layer: Node, z: number): Sprite {
    const sprite = new Sprite(new SpriteFrame(texture));
    sprite.setAnchor(0, 1);
    layer.addChild(sprite, z);
    this.sprites.push(sprite);
    return sprite;
  }

  MoveLightTo({ x, y }: Point, now: number): void {
    if (this.veil) {
      this.holePosition[0] = x;
      this.holePosition[1] = -y;
      const program = GetVeilProgram();
      program.set('u_midpos', this.holePosition);
      const time = now % pulseMs;
      program.set('u_range', Math.min(time, pulseMs - time) / pulseMs);
    }
    this.footLight?.setPosition(x, y);
  }

  Clear(): void {
    for (const sprite of this.sprites) sprite.destroy();
    this.sprites.length = 0;
    this.veil = this.footLight = null;
  }
}
