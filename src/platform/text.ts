import type { Container } from 'pixi.js';
import { GlyphRun, GlyphView } from './glyphPipe';
import { advanceOf, type Glyph, glyphState, glyphsOf, type Page } from './glyphs';
import { Node } from './node';

export interface Outline {
  color: number;
  width: number;
}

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
  underline?: boolean;
}

/** A line is higher than its letters, and they stand a little above its foot. */
const lineHeight = 1.2;
const baseline = 0.23;

const widths = (letters: readonly string[], font: string, size: number, bold: boolean) => {
  let width = 0;
  for (const letter of letters) width += advanceOf(font, bold, letter) * size;
  return width;
};

/** How wide a text would be, without drawing it. */
export const measureText = (text: string, font: string, size: number, bold = false): number =>
  widths(Array.from(text), font, size, bold);

export const lineHeightOf = (size: number): number => Math.round(size * lineHeight);

const swapped = (color: number) => ((color & 255) << 16) | (color & 0xff00) | (color >> 16);

/** One line of text in one style, drawn from letters that all texts share. */
export class Text extends Node {
  private readonly glyphView: GlyphView;
  private letters: string[] = [];
  private content = '';
  private style: Required<TextStyle>;
  private version = 0;
  private isDirty = true;

  constructor(text = '', style: TextStyle = {}) {
    const view = new GlyphView();
    super(view as unknown as Container);
    this.glyphView = view;
    view.prepare = () => this.fill();
    this.style = {
      font: style.font ?? '',
      size: style.size ?? 20,
      color: style.color ?? 0xffffff,
      bold: style.bold ?? false,
      outline: style.outline ?? null,
      shadow: style.shadow ?? null,
      underline: style.underline ?? false,
    };
    this.setAnchor(0.5, 0.5);
    this.text = text;
  }

  get text(): string {
    return this.content;
  }

  set text(text: string) {
    if (text === this.content && this.version === glyphState.version) return;
    this.content = text;
    this.letters = Array.from(text);
    this.measure();
  }

  /** Another style, in part or whole, in one go. */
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

  get textColor(): number {
    return this.style.color;
  }

  set textColor(color: number) {
    if (color === this.style.color) return;
    this.style.color = color;
    this.changed();
  }

  get outline(): Outline | null {
    return this.style.outline;
  }

  set outline(outline: Outline | null) {
    this.style.outline = outline;
    this.changed();
  }

  get shadow(): Shadow | null {
    return this.style.shadow;
  }

  set shadow(shadow: Shadow | null) {
    this.style.shadow = shadow;
    this.changed();
  }

  private measure(): void {
    const { font, size, bold } = this.style;
    this.setContentSize(widths(this.letters, font, size, bold), lineHeightOf(size));
    this.version = glyphState.version;
    this.changed();
  }

  private changed(): void {
    this.isDirty = true;
    this.glyphView.changed();
  }

  /** Lays the quads out: shadow, outline and letters, each in its colour, a run for each page that holds some. */
  private fill(): void {
    if (this.version !== glyphState.version) this.measure();
    if (!this.isDirty) return;
    this.isDirty = false;
    const { font, size, bold, color, outline, shadow, underline } = this.style;
    const runs = new RunWriter(this.glyphView);
    const letters = glyphsOf(font, size, bold, 0);
    const pen = 0 - Math.round(size * baseline);
    if (shadow) runs.write(this.letters, letters, this.style, shadow.x, pen - shadow.y, shadow.color);
    if (outline) runs.write(this.letters, glyphsOf(font, size, bold, outline.width), this.style, 0, pen, outline.color);
    runs.write(this.letters, letters, this.style, 0, pen, color);
    if (underline) runs.line(pen + size * 0.12, this.width, Math.max(1, size / 16), color);
    runs.finish();
  }
}

const white = 2 / 1024;

/** Writes into the runs that a text has already, and makes new ones only when it needs more. */
class RunWriter {
  private used = 0;
  private readonly sizes: string;

  constructor(private readonly view: GlyphView) {
    this.sizes = this.shape();
  }

  private shape(): string {
    return this.view.runs.map((run) => `${run.texture.source.uid}:${run.indexSize}`).join();
  }

  private run(page: Page, quads: number, color: number): GlyphRun {
    const { runs } = this.view;
    let run = runs[this.used];
    if (run?.texture.source !== page.source) run = runs[this.used] = new GlyphRun(this.view, page.source);
    this.used++;
    run.room(quads);
    run.tint = swapped(color);
    return run;
  }

  write(
    letters: readonly string[],
    glyphOf: (letter: string) => Glyph,
    style: Required<TextStyle>,
    x: number,
    y: number,
    color: number,
  ): void {
    const glyphs = letters.map(glyphOf);
    for (const page of new Set(glyphs.map((glyph) => glyph.page))) {
      const run = this.run(page, glyphs.filter((glyph) => glyph.page === page).length, color);
      let pen = x;
      let at = 0;
      glyphs.forEach((glyph, i) => {
        if (glyph.page === page) {
          const { left, top, width, height, u0, v0, u1, v1 } = glyph;
          run.quad(at++, pen + left, y + top, width, height, u0, v0, u1, v1);
        }
        pen += advanceOf(style.font, style.bold, letters[i]) * style.size;
      });
    }
  }

  line(y: number, width: number, thickness: number, color: number): void {
    const last = this.view.runs[this.used - 1];
    if (!last) return;
    const run = this.run({ source: last.texture.source } as Page, 1, color);
    run.quad(0, 0, y, width, thickness, white, white, white, white);
  }

  finish(): void {
    this.view.runs.length = this.used;
    if (this.shape() !== this.sizes) this.view.isReshaped = true;
  }
}
