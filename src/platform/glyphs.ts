import { ExtensionType, TextureSource } from 'pixi.js';
import { type Face, fontState, measure, pen } from './fonts';

/** A letter's place on its page, and around the pen in device pixels, y downward. */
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

const gap = 1;
const corner = 4;
const shelfStep = 4;
const mostPages = 6;

/** One texture full of white letters; a text's colour comes from its quads. */
export class Page extends TextureSource<HTMLCanvasElement> {
  override uploadMethodId = 'glyphs';
  /** The rows that the graphics memory has not seen yet. */
  changedFrom = 0;
  changedTo = corner;
  /** Where the next shelf goes. */
  free = corner + gap;

  constructor(
    readonly index: number,
    readonly size: number,
    readonly context = pen(size),
  ) {
    super({ resource: context.canvas, width: size, height: size, label: 'glyphs' });
    // A white corner, from which lines are drawn.
    context.fillRect(0, 0, corner, corner);
  }
}

interface Shelf {
  page: Page;
  x: number;
  y: number;
}

let pages: Page[] = [];
let resolution = 1;
let seenVersion = fontState.version;
const shelves = new Map<number, Shelf>();
const sets = new Map<Face, Map<string, GlyphSet>>();

/** Letters of one height stand on one shelf, so that little room is lost between sizes. */
function shelfFor(width: number, height: number): Shelf {
  const shelfHeight = Math.ceil((height + gap) / shelfStep) * shelfStep;
  let shelf = shelves.get(shelfHeight);
  if (!shelf || shelf.x + width > shelf.page.size) {
    const size = resolution > 1.25 ? 2048 : 1024;
    let page = pages.at(-1);
    if (!page || page.free + shelfHeight > size) pages.push((page = new Page(pages.length, size)));
    shelves.set(shelfHeight, (shelf = { page, x: 0, y: page.free }));
    page.free += shelfHeight;
  }
  return shelf;
}

/** A letter has up to four pictures, for places between two pixels, or the room between narrow ones would be uneven. */
export const phases = 4;

/** The letters of one look: a face at a size, filled or with the outline around it. */
export class GlyphSet {
  private readonly known = Array.from({ length: phases }, () => new Map<string, Glyph>());
  private readonly font: string;
  private readonly outline: number;

  constructor(face: Face, size: number, outline: number) {
    this.font = face.at(size * resolution);
    this.outline = outline * resolution;
  }

  /** Moved to the right by a part of a pixel, in whole phases. */
  at(letter: string, shift: number): Glyph {
    const known = this.known[shift * phases];
    let glyph = known.get(letter);
    if (!glyph) known.set(letter, (glyph = this.draw(letter, shift)));
    return glyph;
  }

  private draw(letter: string, shift: number): Glyph {
    const { font, outline } = this;
    const box = measure(font, letter);
    const edge = Math.ceil(outline) + 1;
    const isBlank = box.actualBoundingBoxRight + box.actualBoundingBoxLeft <= 0;
    const left = Math.floor(shift - box.actualBoundingBoxLeft) - edge;
    const top = Math.floor(-box.actualBoundingBoxAscent) - edge;
    const width = isBlank ? 0 : Math.ceil(shift + box.actualBoundingBoxRight) + edge - left;
    const height = isBlank ? 0 : Math.ceil(box.actualBoundingBoxDescent) + edge - top;
    const shelf = shelfFor(width, height);
    const { page, x, y } = shelf;
    const { context, size } = page;
    shelf.x += width + gap;
    context.font = font;
    if (outline > 0) {
      context.lineWidth = outline * 2;
      context.strokeText(letter, x - left + shift, y - top);
    }
    context.fillText(letter, x - left + shift, y - top);
    page.changedFrom = Math.min(page.changedFrom, y);
    page.changedTo = Math.max(page.changedTo, y + height);
    return {
      ...{ page, left, top, width, height },
      ...{ u0: x / size, v0: y / size, u1: (x + width) / size, v1: (y + height) / size },
    };
  }
}

export function glyphsOf(face: Face, size: number, outline: number): GlyphSet {
  let own = sets.get(face);
  if (!own) sets.set(face, (own = new Map()));
  const key = `${size} ${outline}`;
  let set = own.get(key);
  if (!set) own.set(key, (set = new GlyphSet(face, size, outline)));
  return set;
}

/** How many device pixels a point of a text has. */
export const glyphResolution = (): number => resolution;

/**
 * Once a frame. Another font, another size of the window or too many letters: all begin anew, and true says that every
 * text must look its letters up again.
 */
export function refreshGlyphs(wanted: number): boolean {
  if (wanted === resolution && seenVersion === fontState.version && pages.length <= mostPages) return false;
  resolution = wanted;
  if (seenVersion === fontState.version) fontState.version++;
  seenVersion = fontState.version;
  for (const page of pages) page.destroy();
  pages = [];
  shelves.clear();
  sets.clear();
  return true;
}

/** Before drawing: new letters go to the graphics memory. */
export function uploadGlyphs(): void {
  for (let i = 0; i < pages.length; i++) if (pages[i].changedTo) pages[i].update();
}

interface GlTexture {
  target: number;
  format: number;
  internalFormat: number;
  type: number;
  width: number;
  height: number;
}

/** Only the rows that have changed, when the texture is there already. */
export const glyphUploader = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'glyphs' },
  id: 'glyphs',
  upload(page: Page, texture: GlTexture, gl: WebGL2RenderingContext): void {
    const { size, changedFrom, changedTo } = page;
    const { target, format, internalFormat, type } = texture;
    const { canvas } = page.context;
    if (texture.width !== size) gl.texImage2D(target, 0, internalFormat, size, size, 0, format, type, canvas);
    else {
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, changedFrom);
      gl.texSubImage2D(target, 0, 0, changedFrom, size, changedTo - changedFrom, format, type, canvas);
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
    }
    texture.width = texture.height = size;
    page.changedFrom = size;
    page.changedTo = 0;
  },
};
