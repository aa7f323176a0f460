/*
 * Loads a fixed set of pictures, some cut from one sheet and some from files of their own, and
 * keeps them as sprite frames by name. `load` fills the map before it hands out the object, so
 * `frame` can answer at once.
 */
import { files } from '#platform/files';
import { SpriteFrame } from '#platform/spriteFrame';
import { loadTexture, type Texture } from '#platform/texture';
import { fetchFile } from '#platform/webPage';

const folder = 'res/ui/image/load/';
const singlePictures = ['bg.jpg', 'bg2.jpg', 'jindutiao.png', 'jindutiao1.png'];

/** The loading screen's pictures, which must be loaded before the first frame. */
export class BootPictures {
  private readonly frames = new Map<string, SpriteFrame>();

  static async load(): Promise<BootPictures> {
    const pictures = new BootPictures();
    const texture = (name: string) =>
      new Promise<Texture>((done, fail) =>
        loadTexture(files.urlOf(folder + name), done, (reason) => fail(new Error(reason))),
      );
    const atlas = async () => {
      const [sheet, list] = await Promise.all([
        texture('loadres.png'),
        fetchFile(files.urlOf(`${folder}loadres.json`)).then((response) => response.json()),
      ]);
      // The list's `sourceSize` goes in as `originalSize`; its other fields pass through
      // unchanged.
      for (const { name, sourceSize, ...place } of list.frames)
        pictures.add(name, new SpriteFrame(sheet, { ...place, originalSize: sourceSize }));
    };
    // One picture that fails to load rejects the whole `load`, so no caller gets an incomplete
    // set.
    await Promise.all([
      atlas(),
      ...singlePictures.map(async (name) => pictures.add(name, new SpriteFrame(await texture(name)))),
    ]);
    return pictures;
  }

  private add(name: string, frame: SpriteFrame): void {
    // Never released: the loading screen is shown again whenever the player changes the account.
    frame.retain();
    this.frames.set(name, frame);
  }

  /**
   * Single pictures are found by file name with extension, such as `bg.jpg`.
   */
  frame(name: string): SpriteFrame {
    const frame = this.frames.get(name);
    if (!frame) throw new Error(`the loading screen has no picture ${name}`);
    return frame;
  }
}
