import { MUIPanel } from '#engine/ui/base/panel';
import type { Node } from '#platform/node';
import { Picture } from '#platform/picture';
import type { Program } from '#platform/program';
import type { Sprite } from '#platform/sprite';
import { Text } from '#platform/text';
import { filterPrefix, Programs } from './programs';

type Offsets = ArrayLike<number>;

/** Sets a picture's shader. Its uniforms are shared by all pictures with the same shader. */
function SetShader(node: Picture | null | undefined, program: Program, values: Record<string, unknown> = {}): void {
  if (!node) return;
  for (const [name, value] of Object.entries(values)) program.set(name, value);
  node.shader = program;
}

const SquareSampleFilter = (Get: () => Program) => (node: Picture | null, offsets: Offsets) =>
  SetShader(node, Get(), { u_TextureCoordOffset: Float32Array.from(offsets) });

/** Children first, since controls may reset their own parts. The background of panels and texts keep their colours. */
function SetGray(node: Node, isGray: boolean): void {
  const background = node instanceof MUIPanel ? node.picture : null;
  for (const child of node.children) if (child !== background) SetGray(child, isGray);
  if (background || node instanceof Text) return;
  node.gray = isGray;
  // Only removes the shaders of filters: nodes may have others of their own.
  if (!isGray && node instanceof Picture && node.shader?.name.startsWith(filterPrefix)) node.shader = null;
}

/** Shaders for nodes, such as greying out what isn't available. */
export const Filter = {
  ...Programs,

  /** Greys out a node with all its children. */
  GrayScale(node?: Node | null): void {
    if (node) SetGray(node, true);
  },

  /** Restores the colours of a node and its children, and removes other filters. */
  UnGray(node?: Node | null): void {
    if (node) SetGray(node, false);
  },

  GaussianBlur: (node?: Picture | null): void => SetShader(node, Programs.GetGaussianBlurProgram()),
  Negative: (node?: Picture | null): void => SetShader(node, Programs.GetNegativeProgram()),
  Specia: (node: Picture | null, degree: number): void =>
    SetShader(node, Programs.GetSpeciaProgram(), { u_degree: degree }),
  LightExtraction: (node: Picture | null, bloomThreshold: number): void =>
    SetShader(node, Programs.GetLightExtractionProgram(), { u_bloomThreshold: bloomThreshold }),

  // With the offsets of `GetBlurTextureCoordOffset`
  MedianBlur: SquareSampleFilter(Programs.GetMedianBlurProgram),
  Sharpen: SquareSampleFilter(Programs.GetSharpenProgram),
  Dilate: SquareSampleFilter(Programs.GetDilateProgram),
  Erode: SquareSampleFilter(Programs.GetErodeProgram),

  /** Draws an outline. `w` and `h` are the size of the texture. */
  StrokeAlpha(node: Picture | null, w?: number, h?: number, r = 255, g = 255, b = 255, outlineSize = 1): void {
    if (!w || !h) return;
    SetShader(node, Programs.GetStrokeAlpha(), {
      outlineSize,
      outlineColor: new Float32Array([r / 255, g / 255, b / 255]),
      textureSize: new Float32Array([w, h]),
      foregroundColor: new Float32Array([1, 1, 1]),
    });
  },

  /** Blurs as soon as the program's `blurRadius` is raised. */
  WinterBlur(node: Sprite): void {
    const { width = 1, height = 1 } = node.frame?.texture ?? {};
    SetShader(node, Programs.GetWinterBlurProgram(), {
      resolution: new Float32Array([width, height]),
      blurRadius: 0,
      sampleNum: 7,
    });
  },

  /** Offsets of five by five points around a texture coordinate. */
  GetBlurTextureCoordOffset(texW: number, texH: number, step = 1): number[] {
    const list: number[] = [];
    for (let i = -2; i <= 2; i++) for (let j = -2; j <= 2; j++) list.push((i * step) / texW, (j * step) / texH);
    return list;
  },
};
