/*
 * Fills the instance arrays from which one emitter's particles are drawn. PostStep first makes
 * room for the emitter's capacity, then has UpdateQuads write a block of floats and a packed
 * colour for each live particle, and last shows that many pictures. The texture area is state
 * shared between the methods: the constructor sets it for the emitter's plain region, and with an
 * atlas it is overwritten for each particle just before it is copied out.
 */
import { unpremultipliedBlendOf } from '#platform/blend';
import { floatsPerPicture, InstancedPictures } from '#platform/instancedPictures';
import { packColor } from '#platform/quadList';
import type { Texture } from '#platform/texture';
import { HalfRoundedDown } from './emitProxies';
import type { ParticleEmitter } from './particleEmitter';

const tiltedHeightFactor = 0.7;

/** Draws the particles of an emitter. */
export class ParticleEmitterRender extends InstancedPictures {
  /** Left, upper, right and lower texture coordinate of the next particles. */
  private readonly _textureArea = new Float32Array(4);

  constructor(
    private readonly _node: ParticleEmitter,
    texture: Texture,
  ) {
    super(texture);
    this.blend = unpremultipliedBlendOf(_node.blendFactorSource, _node.blendFactorDestination);
    // Only the pictures of a tilted emitter are squashed, not their positions.
    if (_node.isRotateX) this.squash = tiltedHeightFactor;
    // Without an atlas nothing sets the area again, so all particles use these coordinates.
    this.SetTextureCoord();
  }

  /** Updates the drawn particles. Called after each step. */
  PostStep(): void {
    const { numParticles, particles } = this._node;
    // The emitter may have enlarged its arrays during the step, and UpdateQuads needs the room
    // before it writes.
    if (this.capacity < particles.capacity) this.reserve(particles.capacity);
    this.UpdateQuads(numParticles);
    this.show(numParticles);
  }

  UpdateQuads(count: number): void {
    const { data, colors, _textureArea: area, _node: emitter } = this;
    const { atlasFrames, particles } = emitter;
    const { width, height } = emitter.particleRegion;
    const { x, y, scaleX, scaleY, rotation, emitX, emitY, emitRotateZAngle, color, alpha, visibility } = particles;
    for (let i = 0, at = 0; i < count; i++, at += floatsPerPicture) {
      data[at] = x[i];
      data[at + 1] = y[i];
      if (atlasFrames) {
        const { region, frame } = atlasFrames[particles.frameNum[i]];
        // The frame's offset and the trimmed region give uneven edges around the centre. With a
        // frame width of 64, frame.x -10, region width 40 and scale 1, left is -(32 - 10) = -22
        // and right is 32 - (64 - 10 - 40) = 18, which are 40 apart.
        const halfX = HalfRoundedDown(frame.width);
        const halfY = HalfRoundedDown(frame.height);
        // Animated particles turn clockwise, all others the other way.
        data[at + 2] = -rotation[i];
        data[at + 3] = -(halfX + frame.x) * scaleX[i];
        data[at + 4] = (halfY + frame.y) * scaleY[i];
        data[at + 5] = (halfX - (frame.width + frame.x - region.width)) * scaleX[i];
        data[at + 6] = -(halfY - (frame.height + frame.y - region.height)) * scaleY[i];
        this.SetTextureCoord(region);
      } else {
        // Here the size is scaled before it is halved, so both sides get the same rounded half.
        const halfX = HalfRoundedDown(width * scaleX[i]);
        const halfY = HalfRoundedDown(height * scaleY[i]);
        data[at + 2] = rotation[i];
        data[at + 3] = -halfX;
        data[at + 4] = halfY;
        data[at + 5] = halfX;
        data[at + 6] = -halfY;
      }
      data[at + 7] = emitX[i];
      data[at + 8] = emitY[i];
      data[at + 9] = emitRotateZAngle[i];
      data[at + 10] = area[0];
      data[at + 11] = area[1];
      data[at + 12] = area[2];
      data[at + 13] = area[3];
      // The product is clamped because opacity ends at 255: an alpha of 300 at visibility 1 gives
      // 255.
      colors[at + 14] = packColor(color[i], Math.min(255, Math.max(0, alpha[i] * visibility[i])));
    }
  }

  /** Sets the texture coordinates, flipped if the emitter says so. */
  SetTextureCoord({ x, y, width, height } = this._node.particleRegion): void {
    const { _textureArea: area, _node: emitter } = this;
    const left = x / emitter.texture.width;
    const top = y / emitter.texture.height;
    const right = (x + width) / emitter.texture.width;
    const bottom = (y + height) / emitter.texture.height;
    // A flip only swaps opposite edges. A region at x 0, 32 wide in a texture of 128, gives 0 and
    // 0.25, or 0.25 and 0 when turned.
    area[0] = emitter.turnX ? right : left;
    area[1] = emitter.turnY ? bottom : top;
    area[2] = emitter.turnX ? left : right;
    area[3] = emitter.turnY ? top : bottom;
  }
}
