const tagPattern =
  /<!--[\s\S]*?-->|<!\[CDATA\[[\s\S]*?\]\]>|<\?[\s\S]*?\?>|<![^>]*>|<(\/?)([^\s<>/"'=]+)((?:[^<>"']|"[^"]*"|'[^']*')*)>/g;
const attributePattern = /([^\s="'/]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;
const entityPattern = /&(?:#x([\da-f]+)|#(\d+)|(\w+));/gi;
const namedEntities: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"', apos: "'" };

const Unescape = (text: string): string =>
  text.replace(entityPattern, (whole, hexadecimal, decimal, name) => {
    const code = hexadecimal ? Number.parseInt(hexadecimal, 16) : Number(decimal);
    return namedEntities[name] ?? (code <= 0x10ffff ? String.fromCodePoint(code) : whole);
  });

/** An XML element with its attributes. Texts are ignored, since configurations have none. */
export class XmlElement {
  /** In the order of the document. */
  readonly attributes = new Map<string, string>();
  /** Its descendants are in `_allElements` from here to `_endIndex`. */
  private readonly _firstIndex: number;
  private _endIndex: number;

  private constructor(
    readonly name: string,
    private readonly _allElements: XmlElement[],
  ) {
    this._firstIndex = this._endIndex = _allElements.push(this);
  }

  /** Parses a document. Returns an element without a name that contains all others. */
  static Parse(text: string): XmlElement {
    const all: XmlElement[] = [];
    const root = new XmlElement('', all);
    const open = [root];
    for (const [, slash, name, rest] of text.matchAll(tagPattern)) {
      if (!name) continue;
      if (slash) {
        const closed = open.pop()!;
        if (closed.name !== name) throw new Error(`the document closes ${name} within ${closed.name || 'nothing'}`);
        closed._endIndex = all.length;
        continue;
      }
      const element = new XmlElement(name, all);
      for (const [, key, double, single] of rest.matchAll(attributePattern))
        element.attributes.set(key, Unescape(double ?? single));
      if (!rest.endsWith('/')) open.push(element);
    }
    if (open.length > 1) throw new Error(`the document ends within ${open.at(-1)!.name}`);
    root._endIndex = all.length;
    return root;
  }

  /** All descendants with that name, in the order of the document. */
  FindAll(name: string): XmlElement[] {
    return this._allElements.slice(this._firstIndex, this._endIndex).filter((element) => element.name === name);
  }

  Find(name: string): XmlElement | undefined {
    for (let i = this._firstIndex; i < this._endIndex; i++)
      if (this._allElements[i].name === name) return this._allElements[i];
    return undefined;
  }
}
