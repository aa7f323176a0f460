import type { MUIImage } from '#engine/ui/base/image';
import { MUIPanel } from '#engine/ui/base/panel';
import type { Widget } from '#engine/ui/base/widget';
import { Q_title } from '#game/data/bean/appearance';
import { Mgr } from '#game/main/mgr';
import { DropTitle, ShowTitle } from '#game/module/title/titleShow';
import type { Node } from '#platform/node';

const scale = 1.5;

/** Where a title waits for who has earned it. */
export class TitleStage {
  private _title = 0;
  private _show: Node | null = null;

  /** The ways lead to all titles of its kind. */
  constructor(
    private readonly _place: MUIImage,
    ways: readonly Widget[],
  ) {
    for (const way of ways)
      way.OnClick(() => Mgr.uiMgr.ShowPanelByType('ChengHaoPanelExt').ShowKindOf(Q_title.Get(this._title)));
  }

  Show(title: number): void {
    if (this._show && title === this._title) return;
    const row = Q_title.Get(title);
    this._title = title;
    this._show = DropTitle(this._show);
    if (!row) return;
    this._show = ShowTitle(row);
    this._show.setScale(scale);
    this._show.setPosition(this._place.width / 2, this._place.height / 2);
    this._place.addChild(this._show);
    MUIPanel.UntilClosed(this._place, () => {
      this._show = DropTitle(this._show);
    });
  }
}
