import type { MUIGrid } from '#engine/ui/base/grid';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { TaskRewardsGridCon } from '#game/module/zone/taskRewardsGridCon';
import { HuashanAwardPanel } from '#game/ui/timeactivities';
import { ItemUtil } from '#game/utils/itemUtil';
import type { Node } from '#platform/node';

const [trialReward, layerRewards] = [1033, 1034];

/** What the climb brings: on this peak, and in all. */
export class HuashanAwardPanelExt extends HuashanAwardPanel {
  private readonly _layer = new TaskRewardsGridCon();
  private readonly _trial = new TaskRewardsGridCon();

  /** The tracker gives its panes what they stand in. */
  constructor(_place?: Node, _host?: Node) {
    super();
  }

  override Init(): void {
    super.Init();
    this.gridAward.visible = this.gridAward1.visible = false;
    this.addChild(this._layer);
    this.addChild(this._trial);
  }

  InitView(): void {
    if (!Mgr.sword.IsInZoneMap()) return;
    const { _curlayer: layer, _myscore: score } = Mgr.sword;
    this.labFB1.SetString('[定时活动] ');
    this.labName.SetString('华山论剑');
    this.labJifen.FormatHtmlText(`${score}分`);
    if (!layer) return;
    const [layers = []] = this._Read(layerRewards) as unknown[][];
    this._Show(this._layer, this.gridAward, layers[layer - 1]);
    this._Show(this._trial, this.gridAward1, this._Read(trialReward)[0]);
  }

  private _Read = (row: number): unknown[] => JSON.parse(Q_global.Get(row)?.q_string_value || '[]');

  private _Show(row: TaskRewardsGridCon, template: MUIGrid, reward: unknown): void {
    row.ShowRow(ItemUtil.ParseReward(reward ? JSON.stringify(reward) : null), template, 0, false);
  }
}
