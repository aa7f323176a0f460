import type { Q_title } from '#game/data/bean/appearance';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { ChengHaoList } from '#game/ui/player';
import { ParseUtil } from '#game/utils/parseUtil';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';
import { CreateTitle, IsAnimatedTitle, RemoveTitle } from './titleShow';

const putOnType = 1;
const takeOffType = 0;
const introductionRows = 2;
const darkRowTextColor = 0xfff8e8;
const darkRowAttributeColor = 0xffd27a;
const wornRowColor = 0x4a2410;

/** Formats the attributes of a title, head title or outfit in one line. */
export const AttributesText = (text: string | null): string =>
  ParseUtil.ReadAttributes(text)
    .map(({ type, value }) => Mgr.attributeMgr.GetAttrDes(type, value).join('+'))
    .join(' ');

/** A title in the list of `ChengHaoPanelExt`. */
export class ChengHaoListExt extends ChengHaoList {
  data: Q_title | null = null;
  private _animatedTitle: Node | null = null;

  override Init(): void {
    super.Init();
    this.btnJiHuo.OnClick(() => Mgr.title.SendReqActivateTitleMessage(this.data!.q_id));
    this.btnUp.OnClick(() => Mgr.title.SendReqUseTitleMessage(this.data!.q_id, putOnType));
    this.btnDown.OnClick(() => Mgr.title.SendReqUseTitleMessage(this.data!.q_id, takeOffType));
  }

  UpdateInfo(row: Q_title): void {
    this.SetSubject(row.q_id);
    this.data = row;
    const isOwned = Mgr.title.titleList.ContainsKey(row.q_id);
    const isWorn = row.q_id === Mgr.player.mainPlayer.titleId;
    const canActivate = !isOwned && (!row.q_activate_item || Mgr.title.IsEnableActivate(row));
    this.btnDown.visible = this.imgCue.visible = isWorn;
    this.btnUp.visible = isOwned && !isWorn;
    this.btnJiHuo.visible = canActivate;
    this.imgWeihuode.visible = !isOwned && !canActivate;
    this.labCue.SetColor(isWorn ? wornRowColor : darkRowTextColor);
    this.labGives.SetColor(isWorn ? wornRowColor : darkRowAttributeColor);
    // A tap on the row opens a card with the whole text.
    this.labCue.SetString(this.labCue.Shorten(TextUtil.RemoveHTMLTag(row.q_introduce ?? ''), 0, introductionRows));
    // A text of one line is centred in the height of two.
    this.labCue.y = this.labCue.initY - (this.labCue.height - this.labCue.GetTextHeight()) / 2;
    this.labGives.SetString(AttributesText(row.q_attribute));
    this._SetTempTextTitle(row, isOwned || canActivate);
  }

  /** Shows the title's picture, gray if the player can't wear it, or its effect. */
  private _SetTempTextTitle(row: Q_title, isAvailable: boolean): void {
    const { imgChengHao: picture } = this;
    this._animatedTitle = RemoveTitle(this._animatedTitle);
    const isMoving = IsAnimatedTitle(row);
    picture.visible = !isMoving;
    picture.gray = !isAvailable;
    if (isMoving) {
      this._animatedTitle = CreateTitle(row);
      this._animatedTitle.setPosition(picture.x + picture.width / 2, picture.y + picture.height / 2);
      this.addChild(this._animatedTitle, 1);
    } else picture.SetImage(ResUrl.GetTitleUrl(row));
  }
}
