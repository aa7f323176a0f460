import { ExtensionType, TextureSource } from 'pixi.js';
import { createLetterContext, type Face, fontState, measureLetter } from './fonts';

/** A letter's box relative to the pen, in device pixels with y downward, and its texture coordinates on the page. */
export interface Glyph {
  page: GlyphPage;
  left: number;
  top: number;
  width: number;
  height: number;
  u0: number;
  v0: number;
  u1: number;
  v1: number;
}

/** Pixels between two letters. */
const letterGapPx = 1;
/** The white square in a page's upper left corner, from which underlines are drawn. */
const whiteCornerSize = 4;
/** Shelf heights are multiples of this. */
const shelfStep = 4;
/** With more pages than this, all are dropped and letters are drawn again when needed. */
const maxPages = 6;

/** One texture full of white letters; a text's colour comes from its quads. */
export class GlyphPage extends TextureSource<HTMLCanvasElement> {
  override uploadMethodId = 'glyphs';
  /** The heights of the strips that haven't been uploaded yet, by their first rows. Each shelf is one. */
  readonly changedStrips = new Map([[0, whiteCornerSize]]);
  nextShelfY = whiteCornerSize + letterGapPx;

  constructor(
    readonly index: number,
    readonly size: number,
    readonly context = createLetterContext(size),
  ) {
    super({ resource: context.canvas, width: size, height: size, label: 'glyphs' });
    context.fillRect(0, 0, whiteCornerSize, whiteCornerSize);
  }
}

interface Shelf {
  page: GlyphPage;
  x: number;
  y: number;
}

let pages: GlyphPage[] = [];
let resolution = 1;
let seenVersion = fontState.version;
const shelves = new Map<number, Shelf>();
const setsByFace = new Map<Face, Map<string, GlyphSet>>();

/** A shelf with room for a letter. Letters of about the same height share a shelf, which wastes little space. */
function shelfFor(width: number, height: number): Shelf {
  const shelfHeight = Math.ceil((height + letterGapPx) / shelfStep) * shelfStep;
  let shelf = shelves.get(shelfHeight);
  if (!shelf || shelf.x + width > shelf.page.size) {
    const size = resolution > 1.25 ? 2048 : 1024;
    let page = pages.at(-1);
    if (!page || page.nextShelfY + shelfHeight > size) pages.push((page = new GlyphPage(pages.length, size)));
    shelves.set(shelfHeight, (shelf = { page, x: 0, y: page.nextShelfY }));
    page.nextShelfY += shelfHeight;
  }
  return shelf;
}

/** A letter is drawn at up to four subpixel positions, or the gaps between narrow letters would be uneven. */
export const subpixelSteps = 4;

/** The letters of a face at one size, filled or outlined. */
export class GlyphSet {
  private readonly glyphsByShift = Array.from({ length: subpixelSteps }, () => new Map<string, Glyph>());
  private readonly font: string;
  private readonly outline: number;

  constructor(face: Face, size: number, outline: number) {
    this.font = face.cssFont(size * resolution);
    this.outline = outline * resolution;
  }

  /** `shift` moves the letter right by a fraction of a pixel, a multiple of 1 / `subpixelSteps`. */
  glyphOf(letter: string, shift: number): Glyph {
    const glyphs = this.glyphsByShift[shift * subpixelSteps];
    let glyph = glyphs.get(letter);
    if (!glyph) glyphs.set(letter, (glyph = this.drawGlyph(letter, shift)));
    return glyph;
  }

  private drawGlyph(letter: string, shift: number): Glyph {
    const { font, outline } = this;
    const box = measureLetter(font, letter);
    const margin = Math.ceil(outline) + 1;
    const isBlank = box.actualBoundingBoxRight + box.actualBoundingBoxLeft <= 0;
    const left = Math.floor(shift - box.actualBoundingBoxLeft) - margin;
    const top = Math.floor(-box.actualBoundingBoxAscent) - margin;
    const width = isBlank ? 0 : Math.ceil(shift + box.actualBoundingBoxRight) + margin - left;
    const height = isBlank ? 0 : Math.ceil(box.actualBoundingBoxDescent) + margin - top;
    const shelf = shelfFor(width, height);
    const { page, x, y } = shelf;
    const { context, size } = page;
    shelf.x += width + letterGapPx;
    context.font = font;
    if (outline > 0) {
      context.lineWidth = outline * 2;
      context.strokeText(letter, x - left + shift, y - top);
    }
    context.fillText(letter, x - left + shift, y - top);
    // WebGL reports an upload without rows as an error.
    if (height) page.changedStrips.set(y, Math.max(height, page.changedStrips.get(y) ?? 0));
    return {
      ...{ page, left, top, width, height },
      ...{ u0: x / size, v0: y / size, u1: (x + width) / size, v1: (y + height) / size },
    };
  }
}

export function glyphsOf(face: Face, size: number, outline: number): GlyphSet {
  let setsOfFace = setsByFace.get(face);
  if (!setsOfFace) setsByFace.set(face, (setsOfFace = new Map()));
  const key = `${size} ${outline}`;
  let set = setsOfFace.get(key);
  if (!set) setsOfFace.set(key, (set = new GlyphSet(face, size, outline)));
  return set;
}

/** How many device pixels a point of a text has. */
export const glyphResolution = (): number => resolution;

/**
 * Called once a frame. Drops all letters if the fonts or the resolution have changed, or if there are too many pages.
 * Returns true if so: every text must then be laid out again.
 */
export function refreshGlyphs(newResolution: number): boolean {
  if (newResolution === resolution && seenVersion === fontState.version && pages.length <= maxPages) return false;
  resolution = newResolution;
  // Also after a new font: some texts may have been laid out since.
  seenVersion = ++fontState.version;
  for (const page of pages) page.destroy();
  pages = [];
  shelves.clear();
  setsByFace.clear();
  return true;
}

/** Called before drawing. */
export function uploadGlyphs(): void {
  for (let i = 0; i < pages.length; i++) if (pages[i].changedStrips.size) pages[i].update();
}

interface GlTexture {
  target: number;
  format: number;
  internalFormat: number;
  type: number;
  width: number;
  height: number;
}

/** Uploads only the changed strips if the texture exists already: the time that it takes grows with the rows. */
export const glyphUploader = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'glyphs' },
  id: 'glyphs',
  upload(page: GlyphPage, texture: GlTexture, gl: WebGL2RenderingContext): void {
    const { size, changedStrips } = page;
    const { target, format, internalFormat, type } = texture;
    const { canvas } = page.context;
    if (texture.width !== size) gl.texImage2D(target, 0, internalFormat, size, size, 0, format, type, canvas);
    else {
      for (const [y, height] of changedStrips) {
        gl.pixelStorei(gl.UNPACK_SKIP_ROWS, y);
        gl.texSubImage2D(target, 0, 0, y, size, height, format, type, canvas);
      }
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
    }
    texture.width = texture.height = size;
    changedStrips.clear();
  },
};
