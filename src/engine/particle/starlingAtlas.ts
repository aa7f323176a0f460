/*
 * Reads all SubTexture elements of an emitter once, in the constructor, into a region and a frame
 * by name. The getters only look them up.
 */
import type { Rect } from '#platform/point';
import { ParseUtil } from './parseUtil';
import type { XmlElement } from './xmlElement';

/** The frames of an animated particle, cut from the emitter's texture. */
export class StarlingAtlas {
  private readonly _names: string[] = [];
  private readonly _regions = new Map<string, Rect>();
  private readonly _frames = new Map<string, Rect>();

  constructor(emitter: XmlElement) {
    for (const element of emitter.FindAll('SubTexture')) {
      // A missing or unreadable attribute counts as 0.
      const ReadNumber = (name: string) => Number.parseFloat(ParseUtil.GetXmlNodeAttrValue(element, name) ?? '') || 0;
      const ReadRect = (x: string, y: string, width: string, height: string): Rect => ({
        x: ReadNumber(x),
        y: ReadNumber(y),
        width: ReadNumber(width),
        height: ReadNumber(height),
      });
      const name = ParseUtil.GetXmlNodeAttrValue(element, 'name') ?? '';
      const region = ReadRect('x', 'y', 'width', 'height');
      // Without frame attributes its width is 0, so a region of 64 by 32 gets the frame 0, 0, 64,
      // 32.
      const frame = ReadRect('frameX', 'frameY', 'frameWidth', 'frameHeight');
      // A repeated name is listed twice, but both maps keep only its last rectangle.
      this._names.push(name);
      this._regions.set(name, region);
      // Pictures that weren't trimmed may leave out their frame.
      this._frames.set(name, frame.width && frame.height ? frame : { ...region, x: 0, y: 0 });
    }
  }

  GetNames(prefix = ''): string[] {
    return this._names.filter((name) => name.startsWith(prefix));
  }

  GetRegion(name: string): Rect | undefined {
    return this._regions.get(name);
  }

  GetFrame(name: string): Rect | undefined {
    return this._frames.get(name);
  }
}
