import { ScrollDirection, ScrollView } from '#engine/ui/base/scrollView';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { Q_exp_zone } from '#game/data/bean/battles';
import { Mgr } from '#game/main/mgr';
import { JingyanfubenMain } from '#game/ui/zone/danrenfuben';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { CreatePart } from '#game/utils/parts';
import { EnumZoneType } from '../enumZoneType';
import { ShowEnterButton } from './enterButton';
import { ConnectArrows } from './fubenStrip';
import { JingyanBoxExt } from './jingyanBoxExt';
import { JingyanFrameExt } from './jingyanFrameExt';

const boxesInView = 6;
const scrollSeconds = 0.5;
const sweepEffectId = 996;

/** The page of the experience dungeon: its stages, and below them the chests with first rewards. */
export class JingyanfubenMainExt extends JingyanfubenMain {
  readonly _zoneItemHash = new Map<number, JingyanFrameExt>();
  /** Waves with a first reward. */
  private readonly _rawardArr = Q_exp_zone.GetList().filter(({ q_reward_first }) => q_reward_first);
  private readonly _maxLayer = Q_exp_zone.GetList().length;
  private _stageList!: ScrollView;
  private _boxTable!: MUITableView;
  private _canSD = false;

  override Init(): void {
    super.Init();
    this.labCue8.SetHtmlText('副本每日凌晨<font color="#7dff8a">00:00</font>重置');
    this._InitStages();
    this._InitBoxes();
    this.btnAgain.OnClick(() => this._EnterCurrentWave());
    this.btnSaodang.OnClick(() => {
      if (this._canSD) Mgr.zone.SendReqBattleZoneSweepToGameMessage(EnumZoneType.TYPE_JY);
      else Mgr.tips.ShowNotice('当前已达到历史最高层数！');
    });
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.zone.SendReqZoneBasicObtainToGameMessage(EnumZoneType.TYPE_JY);
    this.Update();
  }

  override Update(): void {
    const { jingyanNowWave: wave } = Mgr.zone;
    const title = wave > this._maxLayer ? '已通关最高层' : `挑战第${wave}波`;
    ShowEnterButton(this.btnAgain, Q_exp_zone.Get(wave)?.q_zone, title);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnAgain);
  }

  // Stages

  private _InitStages(): void {
    const { imgBg, img1 } = this;
    const { width: endWidth } = img1;
    this._stageList = new ScrollView(imgBg.width, imgBg.height);
    this._stageList.SetDirection(ScrollDirection.Horizontal);
    imgBg.addChild(this._stageList);
    let x = endWidth;
    const zones = [...new Set(Q_exp_zone.GetList().map(({ q_zone }) => q_zone))];
    zones.forEach((zone, i) => {
      const stage = CreatePart(JingyanFrameExt);
      stage.InitData(zone, i + 1, i === zones.length - 1);
      stage.setPosition(x, 0);
      x += stage.width;
      this._stageList.addChild(stage);
      this._zoneItemHash.set(zone, stage);
    });
    const rightEnd = img1.clone();
    for (const [end, at] of [
      [img1, 0],
      [rightEnd, x],
    ] as const) {
      end.removeFromParent(false);
      end.setPosition(at, img1.y);
      this._stageList.addChild(end);
    }
    this._stageList.SetInnerSize(x + endWidth, imgBg.height);
    const [first] = this._zoneItemHash.values();
    ConnectArrows(this._stageList, [this.btnLeft, this.btnRight], first?.width ?? imgBg.width);
  }

  // First rewards

  private _InitBoxes(): void {
    const { imgBg4 } = this;
    this._boxTable = new MUITableView(imgBg4.width, imgBg4.height, this, ScrollDirection.Horizontal);
    imgBg4.addChild(this._boxTable);
    this._boxTable.ReloadData();
    const arrows = [this.btnLeft1, this.btnRight1] as const;
    ConnectArrows(this._boxTable, arrows, this._boxWidth, boxesInView, () => this._ShowProgress());
  }

  private get _boxWidth(): number {
    return this.imgBg4.width / boxesInView;
  }

  numberOfCellsInTableView = () => this._rawardArr.length;
  tableCellSizeForIndex = () => ({ width: this._boxWidth, height: this.imgBg4.height });

  tableCellAtIndex(table: MUITableView, index: number): TableCell<JingyanBoxExt> {
    const cell = table.DequeueRow(JingyanBoxExt);
    cell.row.InitData(this._rawardArr[index]);
    return cell;
  }

  tableCellTouched(_table: MUITableView, { row }: TableCell<JingyanBoxExt>): void {
    row.ClaimReward();
  }

  /** Shows the progress up to the last chest that the player has reached. */
  private _ShowProgress(): void {
    const first = this._boxTable.GetScrollOffset().x / this._boxWidth;
    const reachedRewards = this._rawardArr.filter(({ q_id }) => q_id <= Mgr.zone.jingyanMaxWave).length;
    const percent = reachedRewards ? ((reachedRewards - 0.5 - first) / boxesInView) * 100 : 0;
    this.progJindutiao.setPercent(Math.max(0, Math.min(100, percent)));
  }

  // Messages from the server

  UpdateData(nowWave: number, maxWave: number, fristRewardWave: readonly number[]): void {
    this._canSD = nowWave < maxWave;
    Mgr.zone.AddbuttonEffect(this.btnSaodang, sweepEffectId, this._canSD);
    this.Update();
    const stages = [...this._zoneItemHash.values()];
    for (const stage of stages) stage.UpdataState();
    const stageIndex = stages.findIndex((stage) => stage.NeedShow());
    if (stageIndex >= 0) this._stageList.ScrollTo(stageIndex * stages[stageIndex].width, 0, scrollSeconds);
    this._boxTable.RefreshCells();
    this._boxTable.ScrollToIndex(this._rawardArr.findIndex(({ q_id }) => q_id === (fristRewardWave.at(-1) ?? 0)));
    this._ShowProgress();
  }

  private _EnterCurrentWave(): void {
    const wave = Q_exp_zone.Get(Mgr.zone.jingyanNowWave);
    if (wave) Mgr.zone.SendReqZoneEnterToGameMessage(wave.q_zone);
    else Mgr.tips.ShowNotice('已通关最高层数，请明天再来');
  }
}
