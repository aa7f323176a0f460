import type { WritableRoot } from './writableRoot.ts';

const storageFile = 'storage.json';

/** The page's key-value store. The browser's own belongs to the port, which changes with every start. */
export class Storage {
  private pendingSave: Promise<void> | null = null;

  private constructor(
    private readonly root: WritableRoot,
    readonly values: Record<string, string>,
  ) {}

  static async open(root: WritableRoot): Promise<Storage> {
    const text = await root.readHostFile(storageFile);
    const values: Record<string, string> = Object.create(null);
    try {
      Object.assign(values, JSON.parse(text ?? '{}'));
    } catch {
      console.error(`The stored settings cannot be read; they are kept as ${storageFile}.unreadable.`);
      await root.writeHostFile(`${storageFile}.unreadable`, () => text!);
    }
    return new Storage(root, values);
  }

  /** Resolves when the value is on the disk. Changes while a save is pending are saved with it. */
  set(key: string, value: string | null): Promise<void> {
    if (value === null) delete this.values[key];
    else this.values[key] = value;
    this.pendingSave ??= this.root.writeHostFile(storageFile, () => {
      this.pendingSave = null;
      return JSON.stringify(this.values);
    });
    return this.pendingSave;
  }
}
