import { type BatchableMeshElement, DefaultBatcher, Shader } from 'pixi.js';
import { colorBit, compileProgram, samplersFor, textureBitFor } from './pixiInternals';
import type { QuadList } from './quadList';

/** The part of the vertex shader that applies `looks`, which are passed in spare bits of each vertex. */
export const looksBit = {
  name: 'looks-bit',
  vertex: {
    header: 'in vec2 aTextureIdAndRound; out float vTextureId; out float vGray;',
    main: 'vTextureId = aTextureIdAndRound.y;',
    // Crisp pictures: .48 and not .5, so that corners exactly between two pixels are all rounded the same way.
    // Additive ones: with an alpha of 0, the normal blend mode adds the colour, so they don't break the batch.
    end: `
      float look = aTextureIdAndRound.x;
      if (mod(look, 2.) > .5)
        gl_Position.xy = floor((gl_Position.xy * .5 + .5) * uResolution + .48) / uResolution * 2. - 1.;
      vGray = mod(floor(look * .5), 2.);
      if (look > 3.5) vColor.a = 0.;`,
  },
};

const grayBit = {
  name: 'gray-bit',
  fragment: {
    header: 'in float vGray;',
    end: 'finalColor.rgb = mix(finalColor.rgb, vec3(dot(finalColor.rgb, vec3(.299, .587, .114))), vGray);',
  },
};

const shadersByMaxTextures = new Map<number, Shader>();

/** Simple GPUs read all textures of a batch for each pixel: with 16, a map takes twice as long to draw. */
const maxTexturesPerBatch = 4;

const createShader = (maxTextures: number) =>
  new Shader({
    glProgram: compileProgram({
      name: 'game-batch',
      bits: [colorBit, looksBit, { name: 'texture-bit', fragment: textureBitFor(maxTextures).fragment }, grayBit],
    }),
    resources: { batchSamplers: samplersFor(maxTextures) },
  });

function multiplyPacked(a: number, b: number): number {
  // White and opaque.
  if (b === -1) return a;
  const red = ((a & 255) * (b & 255)) / 255;
  const green = (((a >> 8) & 255) * ((b >> 8) & 255)) / 255;
  const blue = (((a >> 16) & 255) * ((b >> 16) & 255)) / 255;
  const alpha = ((a >>> 24) * (b >>> 24)) / 255;
  return (alpha << 24) | (blue << 16) | (green << 8) | red;
}

export const floatsPerVertex = 6;
export const floatsPerQuad = 4 * floatsPerVertex;

/** The default batcher, with a shader for `looks`, and with lists of quads that each have a colour. */
export class GameBatcher extends DefaultBatcher {
  constructor(maxTextures = maxTexturesPerBatch) {
    super({ maxTextures });
    if (!shadersByMaxTextures.has(maxTextures))
      // biome-ignore lint/plugin: adds members
      shadersByMaxTextures.set(maxTextures, Object.assign(createShader(maxTextures), { maxTextures }));
    this.shader = shadersByMaxTextures.get(maxTextures)!;
  }

  override packAttributes(
    element: BatchableMeshElement,
    floats: Float32Array,
    words: Uint32Array,
    index: number,
    textureId: number,
  ): void {
    const list = element as unknown as QuadList;
    if (list.colors) this.packQuads(list, list.colors.length, floats, words, index, textureId);
    else super.packAttributes(element as never, floats, words, index, textureId);
  }

  /** Writes the vertices of the first `quads` quads of a list. */
  packQuads(
    list: QuadList,
    quads: number,
    floats: Float32Array,
    words: Uint32Array,
    index: number,
    textureId: number,
  ): void {
    const { colors, positions, uvs, color, transform } = list;
    const { a, b, c, d, tx, ty } = transform;
    const textureAndLooks = (textureId << 16) | list.roundPixels;
    for (let quad = 0, i = 0; quad < quads; quad++) {
      const tintedColor = multiplyPacked(colors[quad], color);
      for (const end = i + 8; i < end; i += 2) {
        const x = positions[i];
        const y = positions[i + 1];
        floats[index++] = a * x + c * y + tx;
        floats[index++] = b * x + d * y + ty;
        floats[index++] = uvs[i];
        floats[index++] = uvs[i + 1];
        words[index++] = tintedColor;
        words[index++] = textureAndLooks;
      }
    }
  }
}
