import {
  Buffer,
  BufferUsage,
  ExtensionType,
  Geometry,
  GlProgram,
  Matrix,
  Texture as PixiTexture,
  Shader,
  State,
  UniformGroup,
} from 'pixi.js';
import type { BlendMode } from './blend';
import { SelfDrawnPipe, SelfDrawnView } from './drawn';
import { Node } from './node';
import { combinedBlendMode, combinedColor, multiplyHexColors, unpackColor } from './pixiInternals';
import type { Texture } from './texture';

/** Length of each picture's numbers in `data`, see there. */
export const floatsPerPicture = 15;
const bytesPerPicture = floatsPerPicture * 4;

/**
 * Rotates and squashes each picture about its own position, then rotates it about `aCentre`. The colours aren't
 * premultiplied, since the blend factors of particles expect that.
 */
const vertex = `
  attribute vec2 aCorner;
  attribute vec3 aPlace;
  attribute vec4 aEdges;
  attribute vec3 aCentre;
  attribute vec4 aArea;
  attribute vec4 aColor;
  uniform mat3 uToScreen;
  uniform float uSquash;
  varying vec2 vAt;
  varying vec4 vColor;
  void main() {
    vec2 corner = mix(aEdges.xy, aEdges.zw, aCorner);
    float c = cos(aPlace.z);
    float s = sin(aPlace.z);
    corner = vec2(corner.x * c - corner.y * s, (corner.x * s + corner.y * c) * uSquash);
    vec2 away = aPlace.xy - aCentre.xy + corner;
    c = cos(aCentre.z);
    s = sin(aCentre.z);
    away = vec2(away.x * c + away.y * s, away.y * c - away.x * s) + aCentre.xy;
    gl_Position = vec4((uToScreen * vec3(away.x, -away.y, 1.)).xy, 0., 1.);
    vAt = mix(aArea.xy, aArea.zw, aCorner);
    vColor = aColor;
  }`;
const fragment = `
  varying vec2 vAt;
  varying vec4 vColor;
  uniform vec4 uTint;
  uniform sampler2D uPicture;
  void main() {
    vec4 paint = texture2D(uPicture, vAt);
    gl_FragColor = vec4(paint.rgb / max(paint.a, .002), paint.a) * vColor * uTint;
  }`;

const corners = new Float32Array([0, 0, 1, 0, 1, 1, 0, 1]);
const triangles = new Uint16Array([0, 1, 2, 0, 2, 3]);

class InstancedView extends SelfDrawnView {
  override readonly renderPipeId = 'instanced';
  readonly buffer = new Buffer({ data: new Float32Array(0), usage: BufferUsage.VERTEX | BufferUsage.COPY_DST });
  readonly geometry: Geometry;
  count = 0;
  pictureHeightFactor = 1;

  constructor(readonly texture: Texture) {
    super();
    const perPicture = (offset: number, format: 'float32x3' | 'float32x4' | 'unorm8x4') => ({
      buffer: this.buffer,
      format,
      offset: offset * 4,
      stride: bytesPerPicture,
      instance: true,
    });
    this.geometry = new Geometry({
      attributes: {
        aCorner: { buffer: corners, format: 'float32x2' },
        aPlace: perPicture(0, 'float32x3'),
        aEdges: perPicture(3, 'float32x4'),
        aCentre: perPicture(7, 'float32x3'),
        aArea: perPicture(10, 'float32x4'),
        aColor: perPicture(14, 'unorm8x4'),
      },
      indexBuffer: triangles,
    });
  }
}

/** Draws all pictures of a node in one draw call. */
export class InstancedPipe extends SelfDrawnPipe<InstancedView> {
  static extension = { type: [ExtensionType.WebGLPipes], name: 'instanced' } as const;
  private readonly state = State.for2d();
  private readonly uniformGroup = new UniformGroup({
    uToScreen: { value: new Matrix(), type: 'mat3x3<f32>' },
    uTint: { value: new Float32Array(4), type: 'vec4<f32>' },
    uSquash: { value: 1, type: 'f32' },
  });
  private shader: Shader | null = null;

  execute(view: InstancedView): void {
    if (!view.count) return;
    const { renderer, state } = this;
    this.shader ??= new Shader({
      glProgram: GlProgram.from({ vertex, fragment, name: 'instanced' }),
      resources: { uPicture: PixiTexture.WHITE.source, values: this.uniformGroup },
    });
    this.shader.resources.uPicture = view.texture.source;
    const { uniforms } = this.uniformGroup;
    const { offset, projectionMatrix, worldColor, worldTransformMatrix } = renderer.globalUniforms.globalUniformData;
    const toScreen = uniforms.uToScreen.appendFrom(view.groupTransform, worldTransformMatrix);
    toScreen.tx -= offset.x;
    toScreen.ty -= offset.y;
    toScreen.prepend(projectionMatrix);
    const color = view[combinedColor];
    const alpha = ((color >>> 24) * (worldColor >>> 24)) / 255;
    const tint = multiplyHexColors(color & 0xffffff, worldColor & 0xffffff);
    unpackColor(((alpha << 24) | tint) >>> 0, uniforms.uTint, 0);
    uniforms.uSquash = view.pictureHeightFactor;
    state.blendMode = view[combinedBlendMode];
    renderer.encoder.draw({ geometry: view.geometry, shader: this.shader, state, instanceCount: view.count });
  }

  destroy(): void {
    this.shader?.destroy();
  }
}

/** Thousands of small pictures from one texture, placed and turned by the graphics processor: particles. */
export class InstancedPictures extends Node {
  private readonly instancedView: InstancedView;
  /**
   * For each picture: x, y and its rotation, counter-clockwise; its left, upper, right and lower edge relative to x and
   * y; the x and y of another centre and its rotation about that, clockwise; the same edges as texture coordinates; its
   * colour, see `colors`. Angles are in radians, y grows upward.
   */
  data = new Float32Array(0);
  /** `data` as 32-bit integers, for colours from `packColor`. The colour is the last number of each picture. */
  colors = new Uint32Array(0);

  constructor(texture: Texture) {
    const view = new InstancedView(texture);
    super(view);
    this.instancedView = view;
    texture.retain();
  }

  get capacity(): number {
    return this.data.length / floatsPerPicture;
  }

  /** Makes room for that many pictures, and keeps those that are there. */
  reserve(pictures: number): void {
    const data = new Float32Array(pictures * floatsPerPicture);
    data.set(this.data.subarray(0, data.length));
    this.data = data;
    this.colors = new Uint32Array(data.buffer);
    this.instancedView.buffer.data = data;
  }

  get count(): number {
    return this.instancedView.count;
  }

  /** Uploads and shows the first `count` pictures. */
  show(count: number): void {
    this.instancedView.count = count;
    if (count) this.instancedView.buffer.update(count * bytesPerPicture);
  }

  /** Scales each picture's height; 1 leaves it as it is. */
  set squash(share: number) {
    this.instancedView.pictureHeightFactor = share;
  }

  override get blend(): BlendMode {
    return this.instancedView.blendMode as BlendMode;
  }

  override set blend(blend: BlendMode) {
    this.instancedView.blendMode = blend as 'normal';
  }

  protected override release(): void {
    this.instancedView.count = 0;
    this.instancedView.geometry.destroy(true);
    this.instancedView.texture.release();
  }
}
