const tags =
  /<!--[\s\S]*?-->|<!\[CDATA\[[\s\S]*?\]\]>|<\?[\s\S]*?\?>|<![^>]*>|<(\/?)([^\s<>/"'=]+)((?:[^<>"']|"[^"]*"|'[^']*')*)>/g;
const attribute = /([^\s="'/]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;
const entity = /&(?:#x([\da-f]+)|#(\d+)|(\w+));/gi;
const named: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"', apos: "'" };

const Unescape = (text: string): string =>
  text.replace(entity, (whole, hexadecimal, decimal, name) => {
    const code = hexadecimal ? Number.parseInt(hexadecimal, 16) : Number(decimal);
    return named[name] ?? (code <= 0x10ffff ? String.fromCodePoint(code) : whole);
  });

/** An XML element with its attributes. Texts are ignored, since configurations have none. */
export class XmlElement {
  /** In the order of the document. */
  readonly attributes = new Map<string, string>();
  /** Its descendants are in `_all` from here to `_end`. */
  private readonly _first: number;
  private _end: number;

  private constructor(
    readonly name: string,
    private readonly _all: XmlElement[],
  ) {
    this._first = this._end = _all.push(this);
  }

  /** Returns the document: an element without a name, around all others. */
  static Parse(text: string): XmlElement {
    const all: XmlElement[] = [];
    const root = new XmlElement('', all);
    const open = [root];
    for (const [, slash, name, rest] of text.matchAll(tags)) {
      if (!name) continue;
      if (slash) {
        const closed = open.pop()!;
        if (closed.name !== name) throw new Error(`the document closes ${name} within ${closed.name || 'nothing'}`);
        closed._end = all.length;
        continue;
      }
      const element = new XmlElement(name, all);
      for (const [, key, double, single] of rest.matchAll(attribute))
        element.attributes.set(key, Unescape(double ?? single));
      if (!rest.endsWith('/')) open.push(element);
    }
    if (open.length > 1) throw new Error(`the document ends within ${open.at(-1)!.name}`);
    root._end = all.length;
    return root;
  }

  /** All descendants with that name, in the order of the document. */
  FindAll(name: string): XmlElement[] {
    return this._all.slice(this._first, this._end).filter((element) => element.name === name);
  }

  Find(name: string): XmlElement | undefined {
    for (let i = this._first; i < this._end; i++) if (this._all[i].name === name) return this._all[i];
    return undefined;
  }
}
