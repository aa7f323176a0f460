import { ScrollDirection } from '#engine/ui/base/scrollView';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { Q_temple } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { WendingJianghuMain } from '#game/ui/zone/danrenfuben';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { EnumZoneType } from '../enumZoneType';
import { ShowEnterButton } from './enterButton';
import { WendingFrameExt } from './wendingFrameExt';

const floorsInView = 3;
const sweepEffectId = 996;

/** The page of the tower, with its floors and their bosses. */
export class WendingJianghuMainExt extends WendingJianghuMain {
  private readonly _floors = Q_temple.GetList();
  private _scrollView!: MUITableView;
  /** Floors cleared today. */
  private _curLayer = 0;

  override Init(): void {
    super.Init();
    const { imgBg } = this;
    this._scrollView = new MUITableView(imgBg.width, imgBg.height, this, ScrollDirection.Horizontal);
    imgBg.addChild(this._scrollView);
    this._scrollView.OnScroll(() => this._ShowProgress());
    this.btnGo.visible = this.btnGo1.visible = false;
    this.btnGo.OnClick(() => Mgr.zone.SendReqZoneEnterToGameMessage(this._floorToEnter!.q_zone));
    this.btnGo1.OnClick(() => Mgr.zone.SendReqBattleZoneSweepToGameMessage(EnumZoneType.TYPE_WD));
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.zone.SendReqZoneBasicObtainToGameMessage(EnumZoneType.TYPE_WD);
    this.Update();
  }

  override Update(): void {
    ShowEnterButton(this.btnGo, this._floorToEnter?.q_zone, '登塔');
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnGo);
  }

  private get _floorToEnter(): Q_temple | undefined {
    return Q_temple.Get(this._curLayer) ?? this._floors[0];
  }

  UpdateData(sweepNums: number, historyMaxStep: number, nowFinishStep: number): void {
    this._curLayer = nowFinishStep;
    this._scrollView.ReloadData();
    // The last cleared floor stays visible beside the next one.
    this._scrollView.ScrollTo(Math.max(0, nowFinishStep - 1) * this._floorWidth, 0);
    this._ShowProgress();
    this.btnGo.visible = nowFinishStep < this._floors.length;
    this.btnGo1.visible = !sweepNums && nowFinishStep < historyMaxStep;
    Mgr.zone.AddbuttonEffect(this.btnGo1, sweepEffectId, this.btnGo1.visible);
  }

  private get _floorWidth(): number {
    return this.imgBg.width / floorsInView;
  }

  numberOfCellsInTableView = () => this._floors.length;
  tableCellSizeForIndex = () => ({ width: this._floorWidth, height: this.imgBg.height });

  tableCellAtIndex(table: MUITableView, index: number): TableCell<WendingFrameExt> {
    const cell = table.DequeueRow(WendingFrameExt);
    cell.row.SetInfo(this._floors[index]);
    return cell;
  }

  /** Shows the progress up to the lamp of the next floor. */
  private _ShowProgress(): void {
    const passedFloorsInView = this._curLayer - this._scrollView.GetScrollOffset().x / this._floorWidth;
    this.progJindutiao.setPercent(
      passedFloorsInView < 0 ? 0 : Math.min(100, ((passedFloorsInView + 0.5) / floorsInView) * 100),
    );
  }
}
