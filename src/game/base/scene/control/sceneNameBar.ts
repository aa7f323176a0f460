/*
 * Shows a figure's name, coloured by kind or by kills, with an optional rank picture to its left.
 * `SetNameShow` creates the text, settles the picture first and then centres both. It also resets
 * the colour, so `UpdateNameColor` has to come after it. Until there is a text, NameArranger
 * passes the figure over.
 */
import { DisplayNode } from '#engine/common/displayNode';
import { GameFont } from '#engine/common/gameFont';
import { UIRes } from '#engine/ui/base/uiRes';
import { Q_monicker } from '#game/data/bean/appearance';
import { Sprite } from '#platform/sprite';
import { Text } from '#platform/text';
import { type Decor, EnumDecorTopIdx } from './sceneDecorLayout';

const nameColors = { player: 0xececec, other: 0xffd776, gray: 0xa1a1a1, killer: 0xff0000, fighter: 0xf0ff00 };
/** Twice the width by which the head title's picture and the name overlap. */
const doubleOverlapPx = 20;
/** From this number of kills on the name is red. */
const minRedNameKills = 3;

/** A line above a head. It lies on whole pixels: between them, small letters would flicker as their figure runs. */
export const CreateBarText = (color: number): Text =>
  new Text('', { font: GameFont.DEFAULT, size: 24, color, outline: { color: 0x1c1510, width: 2 } });

/** A name, with the picture of a rank before it. */
export class SceneNameBar extends DisplayNode implements Decor {
  oNameShow!: Text | null;
  oTitleImg!: Sprite | null;

  override Init(): void {
    super.Init();
    this.name = 'SceneNameBar';
    this.oNameShow = null;
    this.oTitleImg = null;
  }

  GetWidth(): number {
    return 0;
  }

  GetHeight(): number {
    return 22;
  }

  GetSortIdx(): number {
    return EnumDecorTopIdx.Name;
  }

  SetNameShow(name: string, headTitleId?: number, isPlayer?: boolean): void {
    if (this.bDispose) return;
    if (!this.oNameShow) {
      this.oNameShow = CreateBarText(nameColors.other);
      // Makes `label.x` the left end of the name, which the sums in `SetNameShow` rely on.
      this.oNameShow.setAnchor(0, 0.5);
      this.addChild(this.oNameShow, 1);
    }
    this._ShowRank(headTitleId);
    const label = this.oNameShow;
    label.text = name;
    label.textColor = isPlayer ? nameColors.player : nameColors.other;
    const image = this.oTitleImg;
    if (image?.visible) {
      // For a picture 60 wide and a name 100 wide, the total is 140. The name runs from -30 to 70,
      // and the picture, centred at -50, ends at -20, so they overlap by 10.
      const total = image.width - doubleOverlapPx + label.width;
      label.x = Math.round(total / 2 - label.width);
      image.x = Math.round((image.width - total - doubleOverlapPx) / 2);
    } else label.x = Math.round(-label.width / 2);
  }

  /**
   * Without an id, a row or a loaded picture, the sprite is hidden but kept for a later rank.
   * `SetNameShow` then centres the name alone.
   */
  private _ShowRank(headTitleId?: number): void {
    const row = headTitleId ? Q_monicker.Get(headTitleId) : null;
    const frame = row && UIRes.GetResByUrl(`other/touxian/word/${row.q_level}.png`);
    if (frame && !this.oTitleImg) {
      this.oTitleImg = new Sprite();
      this.addChild(this.oTitleImg, 0);
    }
    if (!this.oTitleImg) return;
    if (frame) this.oTitleImg.frame = frame;
    this.oTitleImg.visible = Boolean(frame);
  }

  UpdateNameColor(killNum: number, isGray: number | boolean): void {
    if (!this.oNameShow) return;
    const { gray, killer, fighter, player } = nameColors;
    // Gray wins over the kills: 5 kills are red, but gray if `isGray` is set. One or two kills
    // give the fighter colour, and none the player's.
    this.oNameShow.textColor = isGray ? gray : killNum >= minRedNameKills ? killer : killNum > 0 ? fighter : player;
  }

  override Dispose(): void {
    this.oNameShow = null;
    this.oTitleImg = null;
    super.Dispose();
  }
}
