import '#platform/headless';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { LoadMgr } from '#engine/loader/loadMgr';
import type { SpriteFrame } from '#platform/spriteFrame';
import { MUIImageLabel } from './imageLabel';
import { UIRes } from './uiRes';

const frame = (width: number, height = 30) =>
  ({ width, height, retain() {}, release() {}, texture: null }) as unknown as SpriteFrame;

const digits = { 'num/add.png': frame(10), 'num/maohao.png': frame(6, 20), 'num/1.png': frame(12) } as const;

function label(keys: Record<string, unknown> = {}): MUIImageLabel {
  const made = new MUIImageLabel();
  made.ParseJson({ type: 'ImageLabel', id: '', images: ['public/num/0.png'], Size: { X: 100, Y: 30 }, ...keys });
  made.Init();
  return made;
}

const shown = ({ _sprites }: MUIImageLabel) =>
  _sprites.filter(({ visible }) => visible).map(({ url, x }) => [url.slice('public/num/'.length, -'.png'.length), x]);

beforeEach(() => {
  const frames: Record<string, SpriteFrame> = { ...digits };
  for (const digit of '02345678') frames[`num/${digit}.png`] = frame(20);
  UIRes.uiResPanelMap.set('public', frames);
});

describe('a label of pictures', () => {
  test.each([
    [0, 0],
    [1, 20],
    [2, 40],
  ])('aligned %i starts at %i', (align, x) => {
    const made = label({ align, text: '234' });
    expect(shown(made)).toEqual([
      ['2', x],
      ['3', x + 20],
      ['4', x + 40],
    ]);
    expect([made.width, made.height]).toEqual([60, 30]);
  });

  test('digits have their own widths, and small signs are centred vertically', () => {
    const made = label({ text: '22:22' });
    made.SetString('+1:2');
    expect(shown(made)).toEqual([
      ['add', 0],
      ['1', 10],
      ['maohao', 22],
      ['2', 28],
    ]);
    expect(made._sprites[2].y).toBe(5);
  });

  test('with `fits` in its layout, a number that is too long is drawn smaller', () => {
    const made = label({ align: 2, fits: true, text: '2'.repeat(10) });
    expect(shown(made).slice(0, 2)).toEqual([
      ['2', 0],
      ['2', 10],
    ]);
    expect([made._sprites[0].scaleX, made._sprites[0].y]).toEqual([0.5, 7.5]);
    made.SetString('2');
    expect([made._sprites[0].scaleX, made._sprites[0].x]).toEqual([1, 80]);
  });

  test('another set of digits is shown even if the number stays the same', () => {
    const made = label({ text: '23' });
    made.SetImageUrl('public/num/red/0.png');
    made.SetString('23');
    expect(made._sprites.map(({ url }) => url)).toEqual(['public/num/red/2.png', 'public/num/red/3.png']);
  });

  test('a character without a picture takes no room, and the digit before it is gone', () => {
    const made = label({ text: '234' });
    made.SetString('2x4');
    expect(shown(made)).toEqual([
      ['2', 0],
      ['4', 20],
    ]);
  });

  test('pictures that load late appear in their places, if the text still needs them', () => {
    const frames = UIRes.uiResPanelMap.get('public');
    UIRes.uiResPanelMap.delete('public');
    const made = label({ text: '23' });
    made.SetString('4x5');
    expect(shown(made)).toEqual([]);
    vi.spyOn(LoadMgr, 'LoadTexture').mockImplementation((...[, , , atlas]: any[]) => atlas.complete(frames));
    UIRes.LoadOtherRes('public');
    expect(shown(made)).toEqual([
      ['4', 0],
      ['5', 20],
    ]);
  });
});
