import type { Q_title } from '#game/data/bean/appearance';
import { Mgr } from '#game/main/mgr';
import { ChengHaoList } from '#game/ui/player';
import { ParseUtil } from '#game/utils/parseUtil';
import type { Node } from '#platform/node';
import { DropTitle, IsMoving, ShowTitle } from './titleShow';

const [putOn, takeOff] = [1, 0];
const [onNight, gold, onGold] = [0xfff8e8, 0xffd27a, 0x4a2410];

/** What a title, rank or outfit gives, in one line. */
export const GivesOf = (text: string | null): string =>
  ParseUtil.ReadAttributes(text)
    .map(({ type, value }) => Mgr.attributeMgr.GetAttrDes(type, value).join('+'))
    .join(' ');

/** One title of the list. */
export class ChengHaoListExt extends ChengHaoList {
  data: Q_title | null = null;
  private _effect: Node | null = null;

  override Init(): void {
    super.Init();
    this.btnJiHuo.OnClick(() => Mgr.title.SendReqActivateTitleMessage(this.data!.q_id));
    this.btnUp.OnClick(() => Mgr.title.SendReqUseTitleMessage(this.data!.q_id, putOn));
    this.btnDown.OnClick(() => Mgr.title.SendReqUseTitleMessage(this.data!.q_id, takeOff));
  }

  UpdateInfo(row: Q_title): void {
    this.SetSubject(row.q_id);
    this.data = row;
    const isOwned = Mgr.title.titleList.ContainsKey(row.q_id);
    const isWorn = row.q_id === Mgr.player.mainPlayer.titleId;
    const isReady = Mgr.title.IsEnableActivate(row);
    this.btnDown.visible = this.imgCue.visible = isWorn;
    this.btnUp.visible = isOwned && !isWorn;
    this.btnJiHuo.visible = isReady;
    this.imgWeihuode.visible = !isOwned && !isReady;
    this.labCue.SetColor(isWorn ? onGold : onNight);
    this.labGives.SetColor(isWorn ? onGold : gold);
    this.labCue.SetString(row.q_introduce ?? '');
    // One line stands in the middle of two.
    this.labCue.y = this.labCue.initY - (this.labCue.height - this.labCue.GetTextHeight()) / 2;
    this.labGives.SetString(GivesOf(row.q_attribute));
    this._SetTempTextTitle(row, isOwned || isReady);
  }

  /** What he doesn't have yet is a gray picture, even if it moves. */
  private _SetTempTextTitle(row: Q_title, isBright: boolean): void {
    const { imgChengHao: place } = this;
    this._effect = DropTitle(this._effect);
    const isMoving = IsMoving(row) && isBright;
    place.visible = !isMoving;
    place.gray = !isBright;
    if (isMoving) {
      this._effect = ShowTitle(row);
      this._effect.setPosition(place.x + place.width / 2, place.y + place.height / 2);
      this.addChild(this._effect, 1);
    } else place.SetImage(`other/zhujiemian/chenghao/${row.q_id}.png`);
  }
}
