import type { TextureSource } from 'pixi.js';
import { looks } from './drawn';
import { type Face, faceOf, fontState } from './fonts';
import { type Glyph, type GlyphSet, glyphResolution, glyphsOf, subpixelSteps } from './glyphs';
import { Picture } from './picture';
import { packColor, QuadList } from './quadList';

export interface Outline {
  color: number;
  width: number;
}

/** x counts to the right, y upward. */
export interface Shadow {
  color: number;
  x: number;
  y: number;
}

export interface TextStyle {
  font?: string;
  size?: number;
  color?: number;
  bold?: boolean;
  outline?: Outline | null;
  shadow?: Shadow | null;
  /** Thickness of the underline; 0 for none. */
  underline?: number;
}

// Both relative to the font size. The baseline is counted from the line's lower edge.
const lineHeight = 1.2;
const baselineHeight = 0.23;

function widthOf(letters: readonly string[], face: Face, size: number): number {
  let width = 0;
  for (let i = 0; i < letters.length; i++) width += face.advance(letters[i]);
  return width * size;
}

/** How wide a text would be. */
export const measureText = (text: string, font: string, size: number, isBold = false): number =>
  widthOf(Array.from(text), faceOf(font, isBold), size);

export const lineHeightOf = (size: number): number => Math.round(size * lineHeight);

/** Chinese letters are wide enough to stand on whole pixels, so that one picture of each will do. */
const firstWideLetter = 0x2e80;

// Scratch arrays of `addLetters`.
const glyphScratch: Glyph[] = [];
const positionScratch: number[] = [];

/** One line of text in one style, drawn from letters that all texts share. */
export class Text extends Picture {
  private letters: string[] = [];
  private content = '';
  private readonly style: Required<TextStyle>;
  private measuredVersion = 0;
  private isDirty = true;
  private usedLists = 0;

  constructor(text = '', style: TextStyle = {}) {
    super();
    this.drawnView.lookFlags |= looks.crisp;
    this.drawnView.prepare = () => this.layOut();
    this.style = {
      font: '',
      size: 20,
      color: 0xffffff,
      bold: false,
      outline: null,
      shadow: null,
      underline: 0,
      ...style,
    };
    this.setAnchor(0.5, 0.5);
    this.text = text;
    if (!text) this.measure();
  }

  get text(): string {
    return this.content;
  }

  set text(text: string) {
    if (text === this.content) return;
    this.content = text;
    this.letters = Array.from(text);
    this.measure();
  }

  /** Changes several values of the style at once. */
  setStyle(style: TextStyle): void {
    Object.assign(this.style, style);
    this.measure();
  }

  get font(): string {
    return this.style.font;
  }

  set font(font: string) {
    if (font !== this.style.font) this.setStyle({ font });
  }

  get size(): number {
    return this.style.size;
  }

  set size(size: number) {
    if (size !== this.style.size) this.setStyle({ size });
  }

  get bold(): boolean {
    return this.style.bold;
  }

  set bold(bold: boolean) {
    if (bold !== this.style.bold) this.setStyle({ bold });
  }

  get textColor(): number {
    return this.style.color;
  }

  set textColor(color: number) {
    if (color === this.style.color) return;
    this.style.color = color;
    this.redraw();
  }

  get underline(): number {
    return this.style.underline;
  }

  set underline(thickness: number) {
    if (thickness === this.style.underline) return;
    this.style.underline = thickness;
    this.redraw();
  }

  get outline(): Outline | null {
    return this.style.outline;
  }

  set outline(outline: Outline | null) {
    this.style.outline = outline;
    this.redraw();
  }

  get shadow(): Shadow | null {
    return this.style.shadow;
  }

  set shadow(shadow: Shadow | null) {
    this.style.shadow = shadow;
    this.redraw();
  }

  private measure(): void {
    const { font, size, bold } = this.style;
    this.measuredVersion = fontState.version;
    this.setContentSize(widthOf(this.letters, faceOf(font, bold), size), lineHeightOf(size));
    this.redraw();
  }

  private redraw(): void {
    this.isDirty = true;
    this.drawnView.reportUpdate();
  }

  /**
   * Draws new letters and computes where each is: shadow, outline and letters, back to front. Called before the text is
   * drawn. An earlier call leaves less to do in that frame.
   */
  layOut(): void {
    if (this.measuredVersion !== fontState.version) this.measure();
    if (!this.isDirty) return;
    this.isDirty = false;
    const { font, size, bold, color, outline, shadow, underline } = this.style;
    const face = faceOf(font, bold);
    const fillGlyphs = glyphsOf(face, size, 0);
    const baseline = size * baselineHeight;
    this.usedLists = 0;
    if (shadow)
      this.addLetters(
        face,
        outline ? glyphsOf(face, size, outline.width) : fillGlyphs,
        shadow.x,
        baseline + shadow.y,
        shadow.color,
      );
    if (outline) this.addLetters(face, glyphsOf(face, size, outline.width), 0, baseline, outline.color);
    this.addLetters(face, fillGlyphs, 0, baseline, color);
    const { drawables } = this.drawnView;
    if (underline && this.usedLists) {
      const lastList = drawables[this.usedLists - 1] as QuadList;
      const whiteUv = 2 / lastList.texture.source.width;
      lastList.makeRoom(1);
      // A line thinner than a pixel would vanish at some positions.
      const thickness = Math.max(underline, 1 / glyphResolution());
      lastList.add(0, -thickness, this.width, 0, whiteUv, whiteUv, whiteUv, whiteUv, packColor(color));
    }
    for (let i = 0; i < this.usedLists; i++) (drawables[i] as QuadList).trimRoom();
    if (drawables.length > this.usedLists) {
      drawables.length = this.usedLists;
      this.drawnView.isReshaped = true;
    }
  }

  private addLetters(face: Face, glyphs: GlyphSet, x: number, y: number, color: number): void {
    const { letters, style } = this;
    const resolution = glyphResolution();
    const size = style.size * resolution;
    const packedColor = packColor(color);
    const baseline = -Math.round(y * resolution);
    let penX = x * resolution;
    let pageBits = 0;
    for (let i = 0; i < letters.length; i++) {
      const steps = letters[i].charCodeAt(0) < firstWideLetter ? subpixelSteps : 1;
      const penPosition = Math.round(penX * steps) / steps;
      const pixel = Math.floor(penPosition);
      const glyph = glyphs.glyphOf(letters[i], penPosition - pixel);
      glyphScratch[i] = glyph;
      positionScratch[i] = pixel + glyph.left;
      if (glyph.width) pageBits |= 1 << glyph.page.index;
      penX += face.advance(letters[i]) * size;
    }
    // Page by page; nearly always there is only one.
    for (; pageBits; pageBits &= pageBits - 1) {
      const index = 31 - Math.clz32(pageBits & -pageBits);
      let list: QuadList | null = null;
      for (let i = 0; i < letters.length; i++) {
        const glyph = glyphScratch[i];
        if (glyph.page.index !== index || !glyph.width) continue;
        list ??= this.listOn(glyph.page, letters.length - i);
        const left = positionScratch[i] / resolution;
        const top = (baseline + glyph.top) / resolution;
        const right = left + glyph.width / resolution;
        const bottom = top + glyph.height / resolution;
        list.add(left, top, right, bottom, glyph.u0, glyph.v0, glyph.u1, glyph.v1, packedColor);
      }
    }
  }

  /** A list for quads on that page: the last one if it has the same page, otherwise the next. */
  private listOn(page: TextureSource, quads: number): QuadList {
    const { drawnView } = this;
    const drawables = drawnView.drawables as QuadList[];
    let list: QuadList | undefined = drawables[this.usedLists - 1];
    if (list?.texture.source !== page) {
      list = drawables[this.usedLists];
      if (list?.texture.source !== page) {
        list = drawables[this.usedLists] = new QuadList(drawnView, page);
        drawnView.isReshaped = true;
      }
      list.count = 0;
      this.usedLists++;
    }
    list.makeRoom(quads);
    return list;
  }
}
