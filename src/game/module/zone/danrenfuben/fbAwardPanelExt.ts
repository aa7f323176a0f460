import type { MUIGrid } from '#engine/ui/base/grid';
import { Q_exp_zone } from '#game/data/bean/battles';
import { Q_story, Q_temple } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { FBAwardPanel } from '#game/ui/zone/danrenfuben';
import type { CellItem } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';
import { EnumZoneType } from '../enumZoneType';
import { TaskRewardsGridCon } from '../taskRewardsGridCon';
import { wavesPerFirstReward } from '../zoneRules';
import { StoryRewardsOf } from './juqingFubenFrameExt';

const { TYPE_JQ, TYPE_JJ, TYPE_JY, TYPE_WD, TYPE_VIP } = EnumZoneType;
const cellGapPx = 5;
const cyan = '00eefd';
const titleByZoneType: Readonly<Record<number, string>> = {
  [TYPE_JQ]: '剧情副本',
  [TYPE_JJ]: '进阶副本',
  [TYPE_JY]: '经验副本',
  [TYPE_WD]: '问鼎江湖',
  [TYPE_VIP]: 'VIP副本',
};

/** The tracker's reward page in a dungeon. In the experience dungeon it also shows the next first reward. */
export class FBAwardPanelExt extends FBAwardPanel {
  readonly zoneType = Mgr.sceneMap.ZoneType;
  /** The wave of that first reward. */
  nowWave = 0;
  private readonly _rewardRow = new TaskRewardsGridCon();
  private readonly _firstRewardRow = new TaskRewardsGridCon();

  /** The tracker passes arguments to each pane. */
  constructor(_place?: Node) {
    super();
  }

  override Init(): void {
    super.Init();
    for (const control of [this.btnGet, this.labAwardCue1, this.gridAward, this.gridAward1]) control.visible = false;
    this.addChild(this._rewardRow);
    this.addChild(this._firstRewardRow);
    this.btnGet.OnClick(() => {
      if (Mgr.sceneMap.ZoneType === TYPE_JY) Mgr.zone.SendReqExpFirstRewardToGameMessage(this.nowWave);
    });
    // The tracker may have been created during a run.
    if (Mgr.zone._curZoneId) this.InitView();
  }

  InitView(): void {
    if (!Mgr.zone.IsInZoneMap()) return;
    const { zoneType } = this;
    const { _curZoneId: zone, jingyanDeployNum: step } = Mgr.zone;
    const storyRow = Q_story.Get(zone);
    const floor = zoneType === TYPE_WD ? Q_temple.Get(step) : undefined;
    const { ParseReward } = ItemUtil;
    const isFirst =
      (zoneType === TYPE_JQ && Mgr.zone.StoryIsFirst(zone) !== 1) ||
      (zoneType === TYPE_WD && step > Mgr.zonejianghu.jianghuMaxWave);
    this.labFB1.SetString(titleByZoneType[zoneType] ?? '');
    this.labAwardCue.SetString(isFirst ? '首通奖励' : '通关奖励');
    const rewards: Readonly<Record<number, readonly CellItem[]>> = {
      [TYPE_JQ]: storyRow ? StoryRewardsOf(storyRow, isFirst) : [],
      [TYPE_JJ]: ParseReward(storyRow?.q_reward),
      [TYPE_VIP]: ParseReward(storyRow?.q_reward),
      [TYPE_JY]: ParseReward(Q_exp_zone.Get(step)?.q_reward),
      [TYPE_WD]: ParseReward(isFirst ? floor?.q_reward_first : floor?.q_reward_daily),
    };
    this._ShowRewardItems(this._rewardRow, rewards[zoneType] ?? [], this.gridAward, this.uiWidth);
    this.UpdateView();
  }

  /** Shows items from the template on, before `endX`. */
  private _ShowRewardItems(row: TaskRewardsGridCon, items: readonly CellItem[], template: MUIGrid, endX: number): void {
    row.ShowRow(items, template, cellGapPx, false, endX - cellGapPx - template.x);
  }

  /** Shows the next first reward. After the last one this part is hidden. */
  UpdateView(): void {
    if (!Mgr.zone.IsInZoneMap() || this.zoneType !== TYPE_JY) return;
    const { jingyanFristRewardWave: claimed, jingyanMaxWave: bestWave, jingyanDeployNum: wave } = Mgr.zone;
    this.nowWave = (claimed.at(-1) ?? 0) + wavesPerFirstReward;
    const chest = Q_exp_zone.Get(this.nowWave)?.q_reward_first;
    const canGet = !!chest && (bestWave >= this.nowWave || wave > this.nowWave);
    this.btnGet.visible = canGet;
    Mgr.task._taskTrackPanel?.UpdateAwardWarn(canGet);
    this.labAwardCue1.visible = !!chest;
    this.labAwardCue1.SetHtmlText(`首通第${TextUtil.AddColor(this.nowWave, cyan)}波奖励`);
    this._ShowRewardItems(this._firstRewardRow, ItemUtil.ParseReward(chest), this.gridAward1, this.btnGet.x);
  }
}
