/** The kinds of items that a markup text is made of. */
export const MUIRichType = { TEXT: 1, NEWLINE: 2, CUSTOM: 3 } as const;

/** Null stands for the control's own value. The colour is 0xRRGGBB or 0xAARRGGBB. */
export interface MarkupFont {
  color: number | null;
  face: string | null;
  size: number | null;
}

export interface MarkupText {
  type: typeof MUIRichType.TEXT;
  content: string;
  font: MarkupFont | null;
  underline: boolean;
  /** Passed to the callback when the text is tapped. */
  hyperlink: string | null;
}

export type MarkupItem =
  | MarkupText
  | { type: typeof MUIRichType.NEWLINE }
  /** A picture within the text, such as a face. */
  | { type: typeof MUIRichType.CUSTOM; key: string | null };

/** A part of a label's text in one style. With a null `color` it has the label's colour, also after that changes. */
export interface MarkupRun {
  text: string;
  color: number | null;
  underline: boolean;
  /** Starts a new line. */
  isNewLine: boolean;
  href: string | null;
}

// Other players write some of these texts: none of the patterns looks at a character more than a few times.
// A tag's name begins with a letter: "<3" and "<龙>" are text.
const tagPattern = /(<\/?[a-z][^<>]*>)/i;
// Colours that were inserted with their own "#" have two.
const colorPattern = /['"]#+(?:0x)?([\da-f]+)/i;
const facePattern = /font=['"]([^'"]+)['"]/;
const sizePattern = /size=['"]([^'"]+)['"]/;
const hrefPattern = /href=['"](.+)['"]/s;

/** Each visible letter takes memory by its size. */
const maxFontSize = 60;

const AttributeOf = (pattern: RegExp, tag: string): string | null => pattern.exec(tag)?.[1] ?? null;

function ReadFont(tag: string): MarkupFont {
  const color = AttributeOf(colorPattern, tag);
  const size = Number(AttributeOf(sizePattern, tag));
  return {
    color: color === null ? null : Number.parseInt(color, 16) >>> 0,
    face: AttributeOf(facePattern, tag),
    size: size > 0 && size <= maxFontSize ? size : null,
  };
}

/**
 * Replaces what could be markup. Every name or text that a player has chosen goes through it where a label's text is
 * built; those of tables may have markup.
 */
export const EscapeMarkup = (text: string | null | undefined): string =>
  (text ?? '').replaceAll('<', '＜').replaceAll('>', '＞');

/** Reads a rich text: every break counts, and only "<br>" is one. What is no tag is text, brackets included. */
export function ReadMarkup(markup: string): MarkupItem[] {
  const items: MarkupItem[] = [];
  const fonts: MarkupFont[] = [];
  let underline = false;
  let hyperlink: string | null = null;
  let hasKnownTags = false;
  markup.split(tagPattern).forEach((part, i) => {
    if (i % 2 === 0) {
      if (part) items.push({ type: MUIRichType.TEXT, content: part, font: fonts.at(-1) ?? null, underline, hyperlink });
      return;
    }
    const name = part.slice(1, 3).toLowerCase();
    if (name === '/f') fonts.pop();
    else if (name === '/u') underline = false;
    else if (name === '/a') hyperlink = null;
    else if (name === 'br') items.push({ type: MUIRichType.NEWLINE });
    else if (name[0] === 'f') fonts.push(ReadFont(part));
    else if (name[0] === 'u') underline = true;
    else if (name[0] === 'a') hyperlink = AttributeOf(hrefPattern, part);
    else if (name[0] === 'c') items.push({ type: MUIRichType.CUSTOM, key: AttributeOf(hrefPattern, part) });
    else return;
    hasKnownTags = true;
  });
  // Something like "<Long>" is no known tag but text. Known tags without any text show nothing.
  if (!items.length)
    items.push({
      type: MUIRichType.TEXT,
      content: hasKnownTags ? '' : markup,
      font: null,
      underline: false,
      hyperlink: null,
    });
  return items;
}

/** Turns the line ends of a label's text into "<br>". */
export const BreakLines = (text: string): string => text.replace(/[\r\n]/g, '<br>');

/**
 * Reads a label's text: breaks in a row count as one, one at the end as none, and pictures are left out.
 * A font tag without a colour keeps the label's colour of this moment.
 */
export function ReadLabelMarkup(markup: string, ownColor: number): MarkupRun[] {
  const runs: MarkupRun[] = [];
  let isNewLine = false;
  for (const item of ReadMarkup(markup)) {
    if (item.type === MUIRichType.NEWLINE) isNewLine = true;
    if (item.type !== MUIRichType.TEXT) continue;
    const { content, font, underline, hyperlink } = item;
    runs.push({
      text: content,
      color: font && (font.color ?? ownColor),
      underline,
      isNewLine,
      href: hyperlink,
    });
    isNewLine = false;
  }
  if (!runs.length) runs.push({ text: '', color: null, underline: false, isNewLine: false, href: null });
  return runs;
}
