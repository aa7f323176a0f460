import { DOMAdapter } from 'pixi.js';

/** `version` grows when all texts must be measured and laid out again. */
export const fontState = { version: 1 };

/** CSS font families by the game's names of its fonts. */
const families = new Map<string, string>();
/** Used until a font has loaded. */
const fallback = 'KaiTi, "LXGW WenKai", "Noto Serif CJK SC", serif';
/** Used where a system font isn't installed. */
const systemFallback = '"PingFang SC", "Noto Sans CJK SC", sans-serif';
/** Font size in pixels at which letters are measured. */
const measuringSize = 100;
/** Widths are rounded to 1/10000 of the font size, since a tiny error would break a line that fits exactly. */
const widthSteps = 10_000;

let measuringContext: CanvasRenderingContext2D | undefined;

/** A letter's measures, without drawing it. */
export function measureLetter(font: string, letter: string): TextMetrics {
  measuringContext ??= createLetterContext(1);
  measuringContext.font = font;
  return measuringContext.measureText(letter);
}

/** A canvas that draws white letters without hinting, which would change their shapes from size to size. */
export function createLetterContext(size: number): CanvasRenderingContext2D {
  const canvas = DOMAdapter.get().createCanvas(size, size);
  const context = canvas.getContext('2d', { willReadFrequently: true }) as unknown as CanvasRenderingContext2D;
  context.fillStyle = context.strokeStyle = '#fff';
  context.lineJoin = 'round';
  context.textRendering = 'geometricPrecision';
  return context;
}

/** The CSS `font-family` of a font. A name that is a path has a family of its own only after its file has loaded. */
export function familyOf(font: string): string {
  const family = families.get(font);
  if (family) return `"${family}", ${fallback}`;
  if (!font || font.includes('/')) return fallback;
  // Not every machine has Chinese letters; the game's own come last.
  return [`"${font}"`, systemFallback, ...Array.from(families.values(), (own) => `"${own}"`)].join(', ');
}

/** A font in one weight. */
export class Face {
  private readonly advances = new Map<string, number>();

  constructor(
    private readonly family: string,
    private readonly isBold: boolean,
  ) {}

  cssFont(pixels: number): string {
    return `${this.isBold ? 'bold ' : ''}${pixels}px ${this.family}`;
  }

  /** The letter's advance width at font size 1. */
  advance(letter: string): number {
    // Chinese characters are all equally wide, and there are too many to measure each.
    if (letter >= '\u4e00' && letter <= '\u9fff') letter = '中';
    let advance = this.advances.get(letter);
    if (advance === undefined) {
      advance =
        Math.round((measureLetter(this.cssFont(measuringSize), letter).width / measuringSize) * widthSteps) /
        widthSteps;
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

let loadedFontCount = 0;

/** Loads a font file and registers it under a name for all texts. */
export async function loadFont(name: string, from: string | ArrayBuffer): Promise<void> {
  // Some browsers reject a family name that is only a number.
  const family = `font${++loadedFontCount}`;
  const face = new FontFace(family, typeof from === 'string' ? `url(${JSON.stringify(from)})` : from);
  await face.load();
  document.fonts.add(face);
  registerFont(name, family);
}

/** Registers an installed font under a name for all texts. */
export function registerFont(name: string, family: string): void {
  families.set(name, family);
  faces.clear();
  fontState.version++;
}
