import { DOMAdapter } from 'pixi.js';

/** Grows when letters must be looked up and measured anew. */
export const fontState = { version: 1 };

/** Families by the names that the game gives its fonts, and what is shown until one has arrived. */
const families = new Map<string, string>();
const fallback = 'KaiTi, "LXGW WenKai", "Noto Serif CJK SC", serif';
/** What stands in for a font of the machine that this one lacks. */
const plain = '"PingFang SC", "Noto Sans CJK SC", sans-serif';
const measuredAt = 100;
/** A hair more or less than the whole width of a character would break a line that fits exactly. */
const steps = 10_000;

let measuring: CanvasRenderingContext2D | undefined;

/** A letter's measures, without drawing it. */
export function measure(font: string, letter: string): TextMetrics {
  measuring ??= pen(1);
  measuring.font = font;
  return measuring.measureText(letter);
}

/** Draws white letters, in their own shapes at every size: hinting would fit each of them to the grid on its own. */
export function pen(size: number): CanvasRenderingContext2D {
  const canvas = DOMAdapter.get().createCanvas(size, size);
  const context = canvas.getContext('2d', { willReadFrequently: true }) as unknown as CanvasRenderingContext2D;
  context.fillStyle = context.strokeStyle = '#fff';
  context.lineJoin = 'round';
  context.textRendering = 'geometricPrecision';
  return context;
}

/** As it is written in a style sheet; a name that is a path has no family before its file has come. */
export function familyOf(font: string): string {
  const family = families.get(font);
  if (family) return `"${family}", ${fallback}`;
  if (!font || font.includes('/')) return fallback;
  // Not every machine has Chinese letters; the game's own come last.
  return [`"${font}"`, plain, ...Array.from(families.values(), (own) => `"${own}"`)].join(', ');
}

/** A font in one weight. */
export class Face {
  private readonly advances = new Map<string, number>();

  constructor(
    private readonly family: string,
    private readonly isBold: boolean,
  ) {}

  at(pixels: number): string {
    return `${this.isBold ? 'bold ' : ''}${pixels}px ${this.family}`;
  }

  /** How far the pen moves on, for a letter of size 1. */
  advance(letter: string): number {
    // Chinese characters are all equally wide, and there are too many to measure each.
    if (letter >= '\u4e00' && letter <= '\u9fff') letter = '中';
    let advance = this.advances.get(letter);
    if (advance === undefined) {
      advance = Math.round((measure(this.at(measuredAt), letter).width / measuredAt) * steps) / steps;
      this.advances.set(letter, advance);
    }
    return advance;
  }
}

const faces = new Map<string, Face>();

export function faceOf(font: string, isBold: boolean): Face {
  const key = isBold ? `bold ${font}` : font;
  let face = faces.get(key);
  if (!face) faces.set(key, (face = new Face(familyOf(font), isBold)));
  return face;
}

let loadedFonts = 0;

/** Makes a font's file known under a name, for every text that asks for it. */
export async function loadFont(name: string, from: string | ArrayBuffer): Promise<void> {
  // A plain name: some browsers take no number that stands alone.
  const family = `font${++loadedFonts}`;
  const face = new FontFace(family, typeof from === 'string' ? `url(${JSON.stringify(from)})` : from);
  await face.load();
  document.fonts.add(face);
  useFont(name, family);
}

/** The same for a font that the machine has already. */
export function useFont(name: string, family: string): void {
  families.set(name, family);
  faces.clear();
  fontState.version++;
}
