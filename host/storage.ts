import type { WritableRoot } from './writableRoot.ts';

const file = 'storage.json';

/** The page's key-value store, kept here because its own would be lost with the next port. */
export class Storage {
  private saving: Promise<unknown> = Promise.resolve();

  private constructor(
    private readonly root: WritableRoot,
    readonly values: Record<string, string>,
  ) {}

  static async open(root: WritableRoot): Promise<Storage> {
    const text = await root.read(file).catch(() => null);
    let values: Record<string, string> = {};
    try {
      if (text) values = JSON.parse(text.toString());
    } catch {
      console.error(`${file} cannot be read: starting with an empty one`);
    }
    return new Storage(root, Object.assign(Object.create(null), values));
  }

  set(key: string, value: string | null): Promise<unknown> {
    if (value === null) delete this.values[key];
    else this.values[key] = value;
    this.saving = this.saving.then(() => this.root.writeBytes(file, JSON.stringify(this.values)));
    return this.saving;
  }
}
