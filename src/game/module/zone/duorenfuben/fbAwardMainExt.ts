import { ScrollDirection, ScrollView } from '#engine/ui/base/scrollView';
import { Q_map } from '#game/data/bean/maps';
import { Q_timing } from '#game/data/bean/timedActivities';
import { Q_raid } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { ShowShares } from '#game/module/monster/damageShares';
import type { ResBossDamageInfosToClientMessage } from '#game/module/monster/monsterMessages';
import { FBAwardMain } from '#game/ui/zone/duorenfuben';
import { ItemUtil } from '#game/utils/itemUtil';
import type { Node } from '#platform/node';
import { EnumZoneType } from '../enumZoneType';
import { TaskRewardsGridCon } from '../taskRewardsGridCon';

const linkedEvent = 21;
const gap = 4;

/** Beside the tracker of a team's dungeon: what there is to win, and who does most for it. */
export class FBAwardMainExt extends FBAwardMain {
  private readonly _rewards = new TaskRewardsGridCon();
  private _listView!: ScrollView;

  /** The tracker gives its panes what they stand in. */
  constructor(_place?: Node) {
    super();
  }

  override Init(): void {
    super.Init();
    this.gridAward.visible = false;
    for (const label of this._ranks) label.visible = false;
    this._listView = new ScrollView(this.imgBg.width, this.imgBg.height);
    this._listView.SetDirection(ScrollDirection.Horizontal);
    this._listView.addChild(this._rewards);
    this.imgBg.addChild(this._listView);
    this.InitView();
  }

  private get _ranks() {
    return [this.labOne, this.labTwo, this.labThree];
  }

  InitView(): void {
    const isLinked = Mgr.sceneMap.ZoneType === EnumZoneType.TYPE_LFDR;
    this.labFB1.SetText(isLinked ? '英雄崛起:' : '多人副本:');
    this.labName.SetText(Q_map.Get(Mgr.sceneMap.nMapId)?.q_map_name ?? '');
    this.labAwardCue.SetString('伤害排行');
    const shown = isLinked ? Q_timing.Get(linkedEvent) : Q_raid.Get(Mgr.crossteam.curzoneModelId);
    this.InitGird(shown?.q_item_show);
  }

  InitGird(reward: string | null | undefined): void {
    const items = ItemUtil.ParseReward(reward);
    this._rewards.ShowRow(items, this.gridAward, gap, false);
    this._rewards.setPosition(0, 0);
    const step = this.gridAward.uiWidth + gap;
    this._listView.SetInnerSize(Math.max(this._listView.width, items.length * step), this._listView.height);
  }

  UpdateView(): void {}

  RefreshRanking(message: ResBossDamageInfosToClientMessage): void {
    ShowShares(this._ranks, message);
  }
}
