import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { EnumEventType } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ShuXingDanMain } from '#game/ui/player';
import { AttributePills } from './pills';
import { ShuXingDanGridExt } from './shuXingDanGridExt';

const cellsPerRow = 3;
const firstCellPx = { x: 59, y: 304 };
const cellPitchPx = { x: 256, y: 186 };

/** The window of the attribute pills: what they have added, and a button that uses all pills in the bag. */
export class ShuXingDanMainExt extends ShuXingDanMain {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  private readonly _cells: ShuXingDanGridExt[] = [];

  override Init(): void {
    super.Init();
    for (const i of AttributePills().keys()) {
      const cell = new ShuXingDanGridExt();
      cell.LoadPanel();
      cell.setPosition(
        firstCellPx.x + (i % cellsPerRow) * cellPitchPx.x,
        firstCellPx.y - Math.floor(i / cellsPerRow) * cellPitchPx.y,
      );
      this.addChild(cell);
      this._cells.push(cell);
    }
    this.btn1.OnClick(() => this._ShowItemSources());
    this.btn2.OnClick(() => this._UseAllPills());
    this.UpdateOn(EnumEventType.GAME_GOODS_CHANGED);
  }

  override OnShow(): void {
    super.OnShow();
    this.RefreshPanel();
  }

  RefreshPanel(): void {
    this.Update();
  }

  override Update(): void {
    for (const [i, pill] of AttributePills().entries()) this._cells[i]?.SetData(pill);
  }

  private _UseAllPills(): void {
    const usablePills = AttributePills().filter((pill) => pill.usableCount > 0);
    if (!usablePills.length) Mgr.tips.ShowNotice('没有属性丹或已达上限');
    for (const { model, usableCount: num } of usablePills)
      Mgr.backpack.SendReqUseItemMessage(Mgr.backpack.GetItemsByMid(model).at(-1)!.itemId!, num);
  }

  private _ShowItemSources(): void {
    if (Mgr.uiMgr.GetPanelByType('HuoquTujingCueExt')?.visible) return;
    const sourcesPanel = Mgr.uiMgr.ShowPanelByType('HuoquTujingCueExt');
    sourcesPanel.SetItemMid(AttributePills()[0]?.model);
    sourcesPanel.SetDepend(this);
  }
}
