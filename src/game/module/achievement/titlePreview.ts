import type { MUIImage } from '#engine/ui/base/image';
import { MUIPanel } from '#engine/ui/base/panel';
import type { Widget } from '#engine/ui/base/widget';
import { Q_title } from '#game/data/bean/appearance';
import { Mgr } from '#game/main/mgr';
import { CreateTitle, RemoveTitle } from '#game/module/title/titleShow';
import type { Node } from '#platform/node';

const titleScale = 1.5;

/** Shows the title that a category or a milestone brings. */
export class TitlePreview {
  private _titleId = 0;
  private _figure: Node | null = null;

  /** A tap on one of `links` opens the title window with all titles of this kind. */
  constructor(
    private readonly _area: MUIImage,
    links: readonly Widget[],
  ) {
    for (const link of links)
      link.OnClick(() => Mgr.uiMgr.ShowPanelByType('ChengHaoPanelExt').ShowTabOf(Q_title.Get(this._titleId)));
  }

  Show(titleId: number): void {
    if (this._figure && titleId === this._titleId) return;
    const row = Q_title.Get(titleId);
    this._titleId = titleId;
    this._figure = RemoveTitle(this._figure);
    if (!row) return;
    this._figure = CreateTitle(row);
    this._figure.setScale(titleScale);
    this._figure.setPosition(this._area.width / 2, this._area.height / 2);
    this._area.addChild(this._figure);
    MUIPanel.CallOnClose(this._area, () => {
      this._figure = RemoveTitle(this._figure);
    });
  }
}
