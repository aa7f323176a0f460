import { Q_story, Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { VipFubenFrame } from '#game/ui/zone/danrenfuben';
import { ItemUtil } from '#game/utils/itemUtil';
import { TaskRewardsGridCon } from '../taskRewardsGridCon';
import type { ZoneBasicInfo } from '../zoneMessages';
import { ParseDrops } from './jinjieFubenFrameExt';

const cellGapPx = 4;

/** A VIP dungeon, or the VIP level that opens it. */
export class VipFubenFrameExt extends VipFubenFrame {
  _zoneId = 0;
  _crossnum = 0;
  private _vipZoneData!: Q_story;
  private readonly _rawardCon = new TaskRewardsGridCon();
  private readonly _dropCon = new TaskRewardsGridCon();

  InitData(zoneId: number, position: number): void {
    this._zoneId = zoneId;
    this._vipZoneData = Q_story.Get(zoneId)!;
    this.imgBg.SetImage(`other/danrenfuben/image/vipbg/vip${position}.png`);
    this.imgNum.SetImage(ResUrl.GetPictureUrl('other/shizhuang/word/', this._vipZoneData.q_introduce));
    this.labName.SetString(Q_zone.Get(zoneId)?.q_name ?? '');
    for (const template of [this.gridItem, this.gridItem1, this.gridItem2]) template.visible = false;
    this.addChild(this._rawardCon);
    this.addChild(this._dropCon);
    this.btnChongzhi.OnClick(() => Mgr.zone.SendReqZoneEnterToGameMessage(zoneId));
    this.UpdateState();
  }

  UpdateData({ crossnum }: ZoneBasicInfo): void {
    this._crossnum = crossnum;
    this.UpdateState();
  }

  UpdateState(): void {
    const isOpen = Mgr.player.mainPlayer.VIP >= Number(this._vipZoneData.q_introduce);
    const hasEntriesLeft = this._crossnum < this._vipZoneData.q_challenge_num;
    this.labCue.visible = !isOpen;
    this.btnChongzhi.visible = isOpen && hasEntriesLeft;
    this.labOver.visible = isOpen && !hasEntriesLeft;
  }

  ShowRaward(): void {
    const { q_reward, q_item_show } = this._vipZoneData;
    this.img1.visible = this.labJiangli.visible = !!q_reward;
    this._rawardCon.ShowRow(ItemUtil.ParseReward(q_reward).slice(0, 1), this.gridItem, cellGapPx);
    this.img2.visible = this.labJiangli1.visible = !!q_item_show;
    this._dropCon.ShowRow(ParseDrops(q_item_show), this.gridItem2, cellGapPx, true, this.uiWidth);
  }

  HideRaward(): void {
    this._rawardCon.Clear();
    this._dropCon.Clear();
  }
}
