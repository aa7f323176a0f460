import { CanvasSource, DOMAdapter } from 'pixi.js';

/** Where a letter's picture lies on its page, and how it is placed around the pen, in points. */
export interface Glyph {
  page: Page;
  left: number;
  top: number;
  width: number;
  height: number;
  u0: number;
  v0: number;
  u1: number;
  v1: number;
}

interface Context2D {
  font: string;
  fillStyle: string | CanvasGradient | CanvasPattern;
  strokeStyle: string | CanvasGradient | CanvasPattern;
  lineWidth: number;
  lineJoin: CanvasLineJoin;
  textBaseline: CanvasTextBaseline;
  measureText(text: string): TextMetrics;
  fillText(text: string, x: number, y: number): void;
  strokeText(text: string, x: number, y: number): void;
  fillRect(x: number, y: number, w: number, h: number): void;
}

const pageSize = 1024;
const gap = 1;

/** One texture full of white letters, filled row by row; a text's colour comes from its tint. */
export class Page {
  readonly canvas = DOMAdapter.get().createCanvas(pageSize, pageSize);
  readonly context = this.canvas.getContext('2d') as unknown as Context2D;
  readonly source = new CanvasSource({ resource: this.canvas as HTMLCanvasElement, resolution: 1 });
  isChanged = false;
  private x = gap + 4;
  private y = gap;
  private rowHeight = 4;

  constructor() {
    // A white corner from which lines are drawn.
    this.context.fillStyle = '#fff';
    this.context.fillRect(0, 0, 4, 4);
  }

  /** Room for a picture of this size, or null when the page is full. */
  take(width: number, height: number): { x: number; y: number } | null {
    if (this.x + width + gap > pageSize) {
      this.x = gap;
      this.y += this.rowHeight + gap;
      this.rowHeight = 0;
    }
    if (this.y + height + gap > pageSize) return null;
    const place = { x: this.x, y: this.y };
    this.x += width + gap;
    this.rowHeight = Math.max(this.rowHeight, height);
    return place;
  }
}

/** Fonts by the names that the game gives them, and what is shown until one has arrived. */
const families = new Map<string, string>();
const fallback = 'KaiTi, "Noto Serif CJK SC", serif';

const familyOf = (font: string) => {
  const own = families.get(font);
  return own ? `"${own}", ${fallback}` : font.includes('/') || !font ? fallback : `"${font}", ${fallback}`;
};

let pages: Page[] = [];
let resolution = 1;
const glyphs = new Map<string, Map<string, Glyph>>();
const advances = new Map<string, Map<string, number>>();
let measuring: Context2D | undefined;

/** Grows when letters must be looked up anew: another font has arrived, or the window is drawn finer. */
export const glyphState = { version: 1 };

function forget(): void {
  glyphs.clear();
  for (const page of pages) page.source.destroy();
  pages = [];
  glyphState.version++;
}

export function setGlyphResolution(next: number): void {
  if (next === resolution) return;
  resolution = next;
  forget();
}

/** Makes a font's file known under a name, for every text that asks for it. */
export async function loadFont(name: string, from: string | ArrayBuffer): Promise<void> {
  const family = `game${families.size}`;
  const face = new FontFace(family, typeof from === 'string' ? `url(${JSON.stringify(from)})` : from);
  await face.load();
  document.fonts.add(face);
  useFont(name, family);
}

/** The same for a font that the machine has already. */
export function useFont(name: string, family: string): void {
  families.set(name, family);
  advances.clear();
  forget();
}

const measuredAt = 100;

/** How far the pen moves on, for a letter of size 1. */
export function advanceOf(font: string, bold: boolean, letter: string): number {
  const key = bold ? `bold ${font}` : font;
  let known = advances.get(key);
  if (!known) advances.set(key, (known = new Map()));
  let advance = known.get(letter);
  if (advance === undefined) {
    measuring ??= DOMAdapter.get().createCanvas(1, 1).getContext('2d') as unknown as Context2D;
    measuring.font = `${bold ? 'bold ' : ''}${measuredAt}px ${familyOf(font)}`;
    advance = measuring.measureText(letter).width / measuredAt;
    known.set(letter, advance);
  }
  return advance;
}

/** The letters of one look: a font at a size, filled or as the outline around it. */
export function glyphsOf(font: string, size: number, bold: boolean, outline: number): (letter: string) => Glyph {
  const key = `${bold ? 'b' : ''}${size}|${outline}|${font}`;
  let known = glyphs.get(key);
  if (!known) glyphs.set(key, (known = new Map()));
  const letters = known;
  const style = `${bold ? 'bold ' : ''}${size * resolution}px ${familyOf(font)}`;
  return (letter) => letters.get(letter) ?? draw(letters, letter, style, outline * resolution);
}

function draw(letters: Map<string, Glyph>, letter: string, style: string, outline: number): Glyph {
  let page = pages.at(-1);
  if (!page) pages.push((page = new Page()));
  page.context.font = style;
  page.context.textBaseline = 'alphabetic';
  const box = page.context.measureText(letter);
  const edge = Math.ceil(outline) + 1;
  const left = Math.floor(-box.actualBoundingBoxLeft) - edge;
  const top = Math.floor(-box.actualBoundingBoxAscent) - edge;
  const width = Math.max(1, Math.ceil(box.actualBoundingBoxRight) + edge - left);
  const height = Math.max(1, Math.ceil(box.actualBoundingBoxDescent) + edge - top);
  let place = page.take(width, height);
  if (!place) {
    pages.push((page = new Page()));
    place = page.take(width, height) ?? { x: 0, y: 0 };
  }
  const { context } = page;
  context.font = style;
  context.textBaseline = 'alphabetic';
  if (outline > 0) {
    context.strokeStyle = '#fff';
    context.lineJoin = 'round';
    context.lineWidth = outline * 2;
    context.strokeText(letter, place.x - left, place.y - top);
  }
  context.fillStyle = '#fff';
  context.fillText(letter, place.x - left, place.y - top);
  page.isChanged = true;
  const glyph: Glyph = {
    page,
    left: left / resolution,
    top: top / resolution,
    width: width / resolution,
    height: height / resolution,
    u0: place.x / pageSize,
    v0: place.y / pageSize,
    u1: (place.x + width) / pageSize,
    v1: (place.y + height) / pageSize,
  };
  letters.set(letter, glyph);
  return glyph;
}

/** Once a frame: pages with new letters go to the graphics memory again. */
export function uploadGlyphs(): void {
  for (const page of pages)
    if (page.isChanged) {
      page.isChanged = false;
      page.source.update();
    }
}
