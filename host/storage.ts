import type { WritableRoot } from './writableRoot.ts';

const file = 'storage.json';

/** The page's key-value store, kept here because its own would be lost with the next port. */
export class Storage {
  private next: Promise<void> | null = null;

  private constructor(
    private readonly root: WritableRoot,
    readonly values: Record<string, string>,
  ) {}

  static async open(root: WritableRoot): Promise<Storage> {
    const text = await root.readOwn(file);
    const values: Record<string, string> = Object.create(null);
    try {
      Object.assign(values, JSON.parse(text ?? '{}'));
    } catch {
      console.error(`The stored settings cannot be read; they are kept as ${file}.unreadable.`);
      await root.writeOwn(`${file}.unreadable`, () => text!);
    }
    return new Storage(root, values);
  }

  /** Done when it is on the disk. What changes while a save waits for its turn goes with it. */
  set(key: string, value: string | null): Promise<void> {
    if (value === null) delete this.values[key];
    else this.values[key] = value;
    this.next ??= this.root.writeOwn(file, () => {
      this.next = null;
      return JSON.stringify(this.values);
    });
    return this.next;
  }
}
