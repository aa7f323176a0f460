import type { MUIButton } from '#engine/ui/base/button';
import { Q_story, Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { JinjieFubenFrame } from '#game/ui/zone/danrenfuben';
import { ItemUtil } from '#game/utils/itemUtil';
import { ParseUtil } from '#game/utils/parseUtil';
import { EnumZoneType } from '../enumZoneType';
import { TaskRewardsGridCon } from '../taskRewardsGridCon';
import type { ZoneBasicInfo } from '../zoneMessages';
import { PriceOfRun } from '../zoneRules';

const cellGapPx = 4;

/** Reads a list of [item, count, bound] from a table. */
export const ParseDrops = (text: string | null) =>
  ParseUtil.ReadList<[number, number, number]>(text).map(([model, num, bound]) =>
    ItemUtil.ItemIdToItem(model, num, bound),
  );

/** An advancement dungeon. */
export class JinjieFubenFrameExt extends JinjieFubenFrame {
  _zoneId = 0;
  _crossnum = 0;
  _paynum = 0;
  _needGold = 0;
  private _zoneData!: Q_zone;
  private _jinjieZoneData!: Q_story;
  private readonly _rawardCon = new TaskRewardsGridCon();
  private readonly _dropCon = new TaskRewardsGridCon();

  InitData(zoneid: number, num: number): void {
    this._zoneId = zoneid;
    this._zoneData = Q_zone.Get(zoneid)!;
    this._jinjieZoneData = Q_story.Get(zoneid)!;
    this.imgBg.SetImage(`other/danrenfuben/image/jinjiebg/jinjie${num}.png`);
    this.labName.SetString(this._zoneData.q_name ?? '');
    this.labLv.SetString(`${this._zoneData.q_level}级`);
    for (const template of [this.gridItem, this.gridItem1, this.gridItem2]) template.visible = false;
    this.addChild(this._rawardCon);
    this.addChild(this._dropCon);
    this.btnTiaozhan.OnClick(() => Mgr.zone.SendReqZoneEnterToGameMessage(zoneid));
    this.btnSaodang.OnClick(() => Mgr.zone.SendReqBattleZoneSweepToGameMessage(EnumZoneType.TYPE_JJ, zoneid));
    this.btnChongzhi.OnClick(() => this._BuyRun());
    this._ShowPrice();
    this.UpdateState();
  }

  UpdateData({ crossnum, paynum }: ZoneBasicInfo): void {
    this._crossnum = crossnum;
    this._paynum = paynum;
    this._ShowPrice();
    this.UpdateState();
  }

  private _ShowPrice(): void {
    const { q_num_buy } = this._jinjieZoneData;
    this._needGold = PriceOfRun(this._jinjieZoneData, this._paynum);
    this.labNumber1.SetString(this._needGold);
    this.labNumber.FormatHtmlText(q_num_buy - this._paynum);
  }

  private _BuyRun(): void {
    const { gold } = Mgr.player.mainPlayer.attributeData;
    if (gold < this._needGold) Mgr.uiMgr.ShowPanelByType('GoldCueExt');
    else Mgr.zone.SendReqPayBattleToGameMessage(this._zoneId);
  }

  /** Shows the button that fits: the free run can be fought, bought runs can only be swept. */
  UpdateState(): void {
    const { q_challenge_num, q_num_buy } = this._jinjieZoneData;
    const isOpen = Mgr.player.mainPlayer.attributeData.level >= this._zoneData.q_level;
    const isFree = isOpen && this._crossnum < q_challenge_num;
    const isForSale = isOpen && !isFree && this._paynum < q_num_buy;
    for (const label of [this.labCue, this.labLv]) label.visible = !isOpen;
    this.btnTiaozhan.visible = isFree && !this._paynum;
    this.btnSaodang.visible = isFree && this._paynum > 0;
    for (const control of [this.btnChongzhi, this.labXiaohao, this.labNumber, this.labNumber1, this.imgGold])
      control.visible = isForSale;
    this.labOver.visible = isOpen && !isFree && !isForSale;
  }

  /** The button that uses a free run; undefined if there is none. */
  get freeRunButton(): MUIButton | undefined {
    return [this.btnTiaozhan, this.btnSaodang].find(({ visible }) => visible);
  }

  ShowRaward(): void {
    const { q_reward, q_item_show } = this._jinjieZoneData;
    this.img1.visible = this.labJiangli.visible = !!q_reward;
    this._rawardCon.ShowRow(ItemUtil.ParseReward(q_reward), this.gridItem, cellGapPx, true, this.uiWidth);
    this.img2.visible = this.labJiangli1.visible = !!q_item_show;
    this._dropCon.ShowRow(ParseDrops(q_item_show), this.gridItem2, cellGapPx, true, this.uiWidth);
  }

  HideRaward(): void {
    this._rawardCon.Clear();
    this._dropCon.Clear();
  }
}
