import type { MUIImage } from '#engine/ui/base/image';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import type { SubReslineMgr } from '#game/module/resline/subReslineMgr';
import type { RidePanel } from '#game/ui/player';
import { TextUtil } from '#game/utils/textUtil';
import { curves, ease, forever, rotateBy, scaleTo, sequence } from '#platform/action';

export const rankCount = 8;
const colors = { seen: 0xcdbfa5, next: 0xffd27a, shade: 0x8b9aa0 } as const;
const [chosen, nextSize, chosenSize, size] = [0xfff8e8, 1.35, 1.15, 0.9];

/** Returns a picture from the growth line's folder. */
export const LinePicture = (type: number, name: string): string => `other/xian${type}/${name}.png`;

/** Returns a rank's picture. Female roles have pictures of their own for light weapons. */
export const RankPicture = (type: number, state: keyof typeof colors, rank: number): string =>
  LinePicture(type, `${state}${rank}${type === EnumResline.GUANGWU && Mgr.player.mainPlayer.job === 2 ? '-2' : ''}`);

/** Makes a picture grow and shrink without end. */
const Pulse = (seconds: number, from: number, to: number) =>
  forever(sequence(ease(scaleTo(seconds, to), curves.sineInOut), ease(scaleTo(seconds, from), curves.sineInOut)));

/** The row of a growth line's ranks: reached ones in colour, the next one as a light, later ones dark. */
export class RideRanks {
  constructor(private readonly _page: RidePanel) {
    for (let rank = 1; rank <= rankCount; rank++) {
      const image = this._Image(rank);
      // The picture grows from the middle of its lower edge.
      image.setAnchor(0.5, 0);
      image.x += image.width / 2;
    }
    const light = _page.imgFrame1;
    light.setAnchor(0.5, 0.5);
    light.y += light.height / 2;
    light.runAction(forever(rotateBy(16, 360)));
  }

  private _Image = (rank: number): MUIImage => this._page[`imgRank${rank}` as 'imgRank1'];

  Show(line: SubReslineMgr): void {
    const { imgFrame, imgFrame1 } = this._page;
    const next = line.GetLayer() + 1;
    imgFrame1.visible = next <= rankCount;
    for (let rank = 1; rank <= rankCount; rank++) {
      const image = this._Image(rank);
      const state = rank < next ? 'seen' : rank === next ? 'next' : 'shade';
      const isChosen = rank === line.curShowLayer;
      image.SetImage(RankPicture(line.type, state, rank));
      image.stopAllActions();
      image.scale = state === 'next' ? nextSize : isChosen ? chosenSize : size;
      if (state === 'next') {
        image.runAction(Pulse(0.9, nextSize, nextSize + 0.1));
        imgFrame1.x = image.x;
      }
      if (isChosen) imgFrame.x = image.x - imgFrame.width / 2;
      const label = this._page[`labRank${rank}` as 'labRank1'];
      label.SetText(state === 'next' ? '下一阶' : TextUtil.GetReslineLayerName(rank));
      label.SetColor(isChosen ? chosen : colors[state]);
    }
  }
}
