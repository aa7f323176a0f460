import type { MUIButton } from '#engine/ui/base/button';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUIPanel } from '#engine/ui/base/panel';
import { Mark } from '#game/utils/mark';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { FeatureUtil } from '#game/ways/featureUtil';
import { IsThere, type MainButton } from './mainButtons';
import { Mgr } from './mgr';

const ManagerOf = ({ manager }: MainButton) => Mgr[manager] as object as Record<string, unknown>;
const MarkOf = (row: MainButton) => ManagerOf(row)[row.mark ?? 'mark'] as Mark | undefined;

function IsOpen({ func, activity }: MainButton): boolean {
  if (activity) return !!FeatureUtil.Call(Mgr.dailyactivity, 'GetActivityByKey', activity);
  return !func || BtnGroupUtil.IsFunctionOpen(...func);
}

function Open(row: MainButton): void {
  if (row.func && !BtnGroupUtil.unOpenAseert(...row.func)) return;
  if (row.Ask) row.Ask();
  else if (row.asks) FeatureUtil.Call(ManagerOf(row), ...row.asks);
  else Mgr.uiMgr.ShowHidePanelByType(row.screen!);
}

/** Buttons of the main screen that come one by one in the course of play, each with its red dot. */
export class ButtonBar {
  /** How many of them have a dot. */
  readonly mark = new Mark(() => this._shown.filter((row) => MarkOf(row)?.count).length);
  private _shown: readonly MainButton[] = [];
  private readonly _rows: readonly MainButton[];

  /** `arrange` puts those that are there into their places. */
  constructor(
    private readonly _panel: MUIPanel,
    rows: readonly MainButton[],
    dot: MUIImage,
    private readonly _Arrange: (buttons: MUIButton[], rows: readonly MainButton[]) => void,
  ) {
    for (const row of rows) this._Button(row).visible = false;
    this._rows = rows.filter(IsThere);
    for (const row of this._rows) this._Wire(row, dot);
    this.OnNewFuncOpened();
  }

  private _Button = ({ button }: MainButton) => (this._panel as unknown as Record<string, MUIButton>)[button];

  private _Wire(row: MainButton, dot: MUIImage): void {
    const button = this._Button(row);
    button.OnClick(() => Open(row));
    if (row.func) BtnGroupUtil.registerNewFuncOpenedCallback(this, ...row.func);
    const mark = MarkOf(row);
    if (!mark) return;
    const own = dot.clone();
    button.addChild(own, 1);
    mark.Show(own);
  }

  get destroyed(): boolean {
    return this._panel.destroyed;
  }

  OnNewFuncOpened(): void {
    this._shown = this._rows.filter(IsOpen);
    for (const row of this._rows) this._Button(row).visible = this._shown.includes(row);
    this._Arrange(this._shown.map(this._Button), this._shown);
    this.mark.Changed();
  }
}
