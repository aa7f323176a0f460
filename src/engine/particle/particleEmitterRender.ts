import { factorsOf } from '#platform/blend';
import { Program } from '#platform/program';
import { Quads } from '#platform/quads';
import type { Texture } from '#platform/texture';
import { Half } from './emitProxies';
import type { ParticleEmitter } from './particleEmitter';

/** Factors mean the colours as they are painted: the texture's and the particle's alpha must not be in them yet. */
const straight = `
  vec4 shade(vec2 at, vec4 color) {
    vec4 paint = texel(at);
    return vec4(paint.rgb / max(paint.a, .002) * color.rgb / max(color.a, .002), paint.a * color.a);
  }`;
let program: Program | null = null;

const ParticleFilterBase = () => (program ??= new Program('ParticleFilterBase', straight));

const tilted = 0.7;

/** Draws the particles of an emitter. */
export class ParticleEmitterRender extends Quads {
  private readonly _corners = new Float32Array(8);
  private readonly _area = new Float32Array([0, 0, 1, 1]);

  constructor(
    private readonly _node: ParticleEmitter,
    texture: Texture,
  ) {
    super(texture);
    this.blend = factorsOf(_node.blendFactorSource, _node.blendFactorDestination);
    this.shader = ParticleFilterBase();
  }

  /** After each step. */
  PostStep(): void {
    const { numParticles } = this._node;
    this.count = numParticles;
    for (let i = 0; i < numParticles; i++) this.UpdateQuadWithParticle(i);
  }

  UpdateQuadWithParticle(i: number): void {
    const { _node: emitter, _corners: corners } = this;
    const { particles: p, atlasFrames } = emitter;
    const scaleX = p.scaleX[i];
    const scaleY = p.scaleY[i];
    let turn = p.rotation[i];
    let left: number;
    let right: number;
    let top: number;
    let bottom: number;
    if (atlasFrames) {
      const { region, frame } = atlasFrames[p.frameNum[i]];
      const halfX = Half(frame.width);
      const halfY = Half(frame.height);
      left = -(halfX + frame.x) * scaleX;
      right = (halfX - (frame.width + frame.x - region.width)) * scaleX;
      top = (halfY + frame.y) * scaleY;
      bottom = -(halfY - (frame.height + frame.y - region.height)) * scaleY;
      // Animated particles turn clockwise, all others the other way.
      turn = -turn;
      this.SetTextureCoord(region);
    } else {
      const { width, height } = emitter.texture;
      right = Half(width * scaleX);
      top = Half(height * scaleY);
      left = -right;
      bottom = -top;
      if (i === 0) this.SetTextureCoord();
    }

    // A tilted emitter's pictures are squashed, not their places; then the whole field turns about the emitter.
    const squash = emitter.isRotateX ? tilted : 1;
    let acrossX = Math.cos(turn);
    let acrossY = Math.sin(turn) * squash;
    let upX = -Math.sin(turn);
    let upY = Math.cos(turn) * squash;
    let x = p.x[i];
    let y = p.y[i];
    const field = p.emitRotateZAngle[i];
    if (field !== 0) {
      const cos = Math.cos(field);
      const sin = Math.sin(field);
      const awayX = x - p.emitX[i];
      const awayY = y - p.emitY[i];
      x = p.emitX[i] + awayX * cos + awayY * sin;
      y = p.emitY[i] + awayY * cos - awayX * sin;
      [acrossX, acrossY] = [acrossX * cos + acrossY * sin, acrossY * cos - acrossX * sin];
      [upX, upY] = [upX * cos + upY * sin, upY * cos - upX * sin];
    }
    corners[0] = x + left * acrossX + top * upX;
    corners[1] = y + left * acrossY + top * upY;
    corners[2] = x + right * acrossX + top * upX;
    corners[3] = y + right * acrossY + top * upY;
    corners[4] = x + right * acrossX + bottom * upX;
    corners[5] = y + right * acrossY + bottom * upY;
    corners[6] = x + left * acrossX + bottom * upX;
    corners[7] = y + left * acrossY + bottom * upY;
    // Blending that ignores the alpha still needs it to tell the colour.
    const opacity = Math.min(255, Math.max(1, p.alpha[i] * p.visibility[i]));
    this.set(i, corners, this._area, p.color[i], opacity);
  }

  /** The part of the texture that the next quads show, mirrored as the emitter wants it. */
  SetTextureCoord({ x, y, width, height } = this._node.particleRegion): void {
    const { _area: area, _node: emitter } = this;
    const left = x / emitter.texture.width;
    const top = y / emitter.texture.height;
    const right = (x + width) / emitter.texture.width;
    const bottom = (y + height) / emitter.texture.height;
    area[0] = emitter.turnX ? right : left;
    area[1] = emitter.turnY ? bottom : top;
    area[2] = emitter.turnX ? left : right;
    area[3] = emitter.turnY ? top : bottom;
  }
}
