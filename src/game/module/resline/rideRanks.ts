import type { MUIImage } from '#engine/ui/base/image';
import { UIRes } from '#engine/ui/base/uiRes';
import { Q_resline } from '#game/data/bean/growthLines';
import { EnumResline } from '#game/data/enumResline';
import { HasLightFans } from '#game/data/lineNames';
import { Mgr } from '#game/main/mgr';
import type { RidePanel } from '#game/ui/player';
import { TextUtil } from '#game/utils/textUtil';
import { curves, ease, forever, rotateBy, scaleTo, sequence } from '#platform/action';
import type { SubReslineMgr } from './subReslineMgr';

const placeCount = 8;
const colorByState = { seen: 0xcdbfa5, next: 0xffd27a, shade: 0x8b9aa0 } as const;
const [chosenColor, nextScale, chosenScale, normalScale] = [0xfff8e8, 1.35, 1.15, 0.9];

/** Returns a picture from the growth line's folder. */
export const LineImageUrl = (type: number, name: string): string => `other/xian${type}/${name}.png`;

/** Returns the picture of a rank's figure, or an empty text if none is drawn. Light fans have pictures of their own. */
export function RankImageUrl(type: number, state: keyof typeof colorByState | 'word', rank: number): string {
  const figure = Q_resline.Get(`${type}_${rank}`)?.q_panel_show_id;
  if (!figure) return '';
  const isFan = type === EnumResline.GUANGWU && HasLightFans(Mgr.player.mainPlayer.job);
  const url = LineImageUrl(type, `${state}${figure}${isFan ? '-2' : ''}`);
  return UIRes.IsMissing(url) ? '' : url;
}

/** Makes a picture grow and shrink without end. */
const PulseAction = (seconds: number, from: number, to: number) =>
  forever(sequence(ease(scaleTo(seconds, to), curves.sineInOut), ease(scaleTo(seconds, from), curves.sineInOut)));

/** The row of a growth line's ranks: reached ones in colour, the next one as a light, later ones dark. */
export class RankRow {
  constructor(private readonly _page: RidePanel) {
    for (let place = 1; place <= placeCount; place++) {
      const image = this._RankImage(place);
      // The picture grows from the middle of its lower edge.
      image.setAnchor(0.5, 0);
      image.x += image.width / 2;
    }
    const light = _page.imgFrame1;
    light.setAnchor(0.5, 0.5);
    light.y += light.height / 2;
    light.runAction(forever(rotateBy(16, 360)));
  }

  private _RankImage = (place: number): MUIImage => this._page[`imgRank${place}` as 'imgRank1'];

  Show(line: SubReslineMgr): void {
    const { imgFrame, imgFrame1 } = this._page;
    const next = line.GetLayer() + 1;
    // The row moves on so that the chosen rank and the one after it are always in it.
    const lastRank = Math.min(line.GetMaxLayer(), Math.max(placeCount, line.curShowLayer + 1));
    const skippedCount = Math.max(0, lastRank - placeCount);
    imgFrame1.visible = next <= lastRank;
    imgFrame.visible = line.curShowLayer <= lastRank;
    for (let place = 1; place <= placeCount; place++) {
      const rank = skippedCount + place;
      const image = this._RankImage(place);
      const label = this._page[`labRank${place}` as 'labRank1'];
      image.visible = label.visible = rank <= lastRank;
      const state = rank < next ? 'seen' : rank === next ? 'next' : 'shade';
      const isChosen = rank === line.curShowLayer;
      image.SetImage(RankImageUrl(line.type, state, rank));
      image.stopAllActions();
      image.scale = state === 'next' ? nextScale : isChosen ? chosenScale : normalScale;
      if (state === 'next') {
        image.runAction(PulseAction(0.9, nextScale, nextScale + 0.1));
        imgFrame1.x = image.x;
      }
      if (isChosen) imgFrame.x = image.x - imgFrame.width / 2;
      label.SetText(state === 'next' ? '下一阶' : TextUtil.GetReslineLayerName(rank));
      label.SetColor(isChosen ? chosenColor : colorByState[state]);
    }
  }
}
