import { ScrollView } from '#engine/ui/base/scrollView';
import { Q_upgrade } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { LevelGiftMain } from '#game/ui/fulidating';
import { ShowRows } from '#game/utils/parts';
import { FulidatingLevelListExt } from './fulidatingLevelListExt';

/** Welfare page (等级礼包): gift packs for reaching certain levels. */
export class LevelGiftMainExt extends LevelGiftMain {
  private _list!: ScrollView;

  override Init(): void {
    super.Init();
    this._list = new ScrollView(this.imgBg.width, this.imgBg.height);
    this.imgBg.addChild(this._list);
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.weal.SendReqUpGradeInfoToGameMessage();
    this.Update();
    // Unclaimed gift packs are at the top.
    this._list.ScrollToTop();
  }

  override Update(): void {
    const claimedIds = Mgr.weal.claimedLevelGiftIds;
    if (!claimedIds) return;
    const { level } = Mgr.player.mainPlayer.attributeData;
    const IsTaken = ({ q_id }: Q_upgrade) => claimedIds.includes(q_id);
    const levelGifts = Q_upgrade.GetList();
    const order = [...levelGifts.filter((gift) => !IsTaken(gift)), ...levelGifts.filter(IsTaken)];
    ShowRows(this._list, FulidatingLevelListExt, order, (row, gift) => row.SetData(gift, level, IsTaken(gift)));
  }
}
