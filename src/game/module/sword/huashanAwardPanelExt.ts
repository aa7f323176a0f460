import type { MUIGrid } from '#engine/ui/base/grid';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { TaskRewardsGridCon } from '#game/module/zone/taskRewardsGridCon';
import { HuashanAwardPanel } from '#game/ui/timeactivities';
import { ItemUtil } from '#game/utils/itemUtil';
import { ParseUtil } from '#game/utils/parseUtil';
import type { Node } from '#platform/node';

/** Ids in `Q_global`. */
const finalRewardGlobalId = 1033;
const floorRewardsGlobalId = 1034;

/** The rewards of the sword trial beside the quest tracker: for the current peak, and for the whole trial. */
export class HuashanAwardPanelExt extends HuashanAwardPanel {
  private readonly _floorRow = new TaskRewardsGridCon();
  private readonly _finalRow = new TaskRewardsGridCon();

  /** The quest tracker passes the same arguments to all its panes. */
  constructor(_place?: Node, _host?: Node) {
    super();
  }

  override Init(): void {
    super.Init();
    this.gridAward.visible = this.gridAward1.visible = false;
    this.addChild(this._floorRow);
    this.addChild(this._finalRow);
  }

  InitView(): void {
    if (!Mgr.sword.IsInZoneMap()) return;
    const { _curlayer: layer, _myscore: score } = Mgr.sword;
    this.labFB1.SetString('[定时活动] ');
    this.labName.SetString('华山论剑');
    this.labJifen.FormatHtmlText(`${score}分`);
    if (!layer) return;
    const [layers = []] = this._ReadGlobalList(floorRewardsGlobalId) as unknown[][];
    this._ShowRewardRow(this._floorRow, this.gridAward, layers[layer - 1]);
    this._ShowRewardRow(this._finalRow, this.gridAward1, this._ReadGlobalList(finalRewardGlobalId)[0]);
  }

  private _ReadGlobalList = (row: number): unknown[] => ParseUtil.ReadList(Q_global.Get(row)?.q_string_value);

  private _ShowRewardRow(row: TaskRewardsGridCon, template: MUIGrid, reward: unknown): void {
    row.ShowRow(ItemUtil.ParseReward(reward ? JSON.stringify(reward) : null), template, 0, false);
  }
}
