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

/** Measures and draws all texts again. */
function refreshTexts(): void {
  faces.clear();
  fontState.version++;
}

let loadedFontCount = 0;
// Some browsers reject a family name that is only a number.
const createFamily = () => `font${++loadedFontCount}`;
const cssUrl = (url: string) => `url(${JSON.stringify(url)})`;

/** Loads a font file and registers it under a name for all texts. */
export async function loadFont(name: string, from: string | ArrayBuffer): Promise<void> {
  const family = createFamily();
  const face = new FontFace(family, typeof from === 'string' ? cssUrl(from) : from);
  await face.load();
  document.fonts.add(face);
  registerFont(name, family);
}

/** A file with some letters of a font. */
export interface FontPart {
  url: string;
  /** The CSS `unicode-range` of its letters. If several parts have a letter, it is drawn from the last of them. */
  unicodeRange: string;
}

/** A part that couldn't be loaded is requested again after this time. */
const partRetryMs = 5000;

/** Lets the browser load a part when one of its letters is drawn. Until then the next font draws them. */
function addPart(family: string, part: FontPart): FontFace {
  const face = new FontFace(family, cssUrl(part.url), { unicodeRange: part.unicodeRange });
  document.fonts.add(face);
  face.loaded.then(refreshTexts, () => {
    document.fonts.delete(face);
    setTimeout(
      () =>
        addPart(family, part)
          .load()
          .catch(() => {}),
      partRetryMs,
    );
  });
  return face;
}

/** The second and the last part of each font, until they are needed. */
const textParts: FontFace[] = [];

/**
 * Loads the first part of a font and registers the font under a name for all texts. The other parts are loaded when one
 * of their letters is drawn.
 */
export async function loadFontInParts(name: string, [first, ...others]: readonly FontPart[]): Promise<void> {
  const family = createFamily();
  const face = new FontFace(family, cssUrl(first.url), { unicodeRange: first.unicodeRange });
  document.fonts.add(await face.load());
  const faces = others.map((part) => addPart(family, part));
  textParts.push(...new Set([...faces.slice(0, 1), ...faces.slice(-1)]));
  registerFont(name, family);
}

/** Loads the second and the last part of each font, which have the letters of the game's texts, before they are drawn. */
export function loadTextFontParts(): void {
  // A failure is handled by `addPart`.
  for (const face of textParts.splice(0)) face.load().catch(() => {});
}

/** Registers an installed font under a name for all texts. */
export function registerFont(name: string, family: string): void {
  families.set(name, family);
  refreshTexts();
}
