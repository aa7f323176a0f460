/**
 * A map over keys taken as text. Whole-number keys come first, in ascending order, then the others as they were put:
 * tables by item or attribute id are shown in that order.
 */
export class HashMap<V> {
  // A bare object keeps exactly this order, and an own "__proto__" is a key like any other.
  private _entries: Record<string, V> = Object.create(null);
  private _count = 0;

  Put(key: string | number, value: V): void {
    if (!(key in this._entries)) this._count++;
    this._entries[key] = value;
  }

  Get(key: string | number): V | null {
    const value = this._entries[key];
    return value === undefined ? null : value;
  }

  ContainsKey(key: string | number): boolean {
    return key in this._entries;
  }

  Remove(key: string | number): void {
    if (!(key in this._entries)) return;
    delete this._entries[key];
    this._count--;
  }

  Keys(): string[] {
    return Object.keys(this._entries);
  }

  Values(): V[] {
    return Object.values(this._entries);
  }

  EachKey(call: (key: string) => void): void {
    for (const key in this._entries) call(key);
  }

  EachValue(call: (value: V) => void): void {
    for (const key in this._entries) call(this._entries[key]);
  }

  Size(): number {
    return this._count;
  }

  IsEmpty(): boolean {
    return this._count === 0;
  }

  Clear(): void {
    this._entries = Object.create(null);
    this._count = 0;
  }
}
