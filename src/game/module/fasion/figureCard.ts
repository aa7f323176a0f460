import type { MUIPanel } from '#engine/ui/base/panel';
import type { PictureWidget } from '#engine/ui/base/pictureWidget';
import type { MUITableView } from '#engine/ui/base/tableView';
import { loadReleasable, UIRes } from '#engine/ui/base/uiRes';
import { Extra } from '#game/data/extras';

const plainRowUrl = 'public/image/letters/slip.png';
const plainRowMiddle = { x: 40, y: 30, width: 40, height: 32 };

/** Loads the figures' pictures whenever a window opens, and updates its list, which then knows which of them exist. */
export function LoadFigureCards(window: MUIPanel, list: MUITableView): void {
  if (!Extra('outfitPreviews')) return;
  const UpdateList = () => list.RefreshCells();
  const target = { ...loadReleasable, Callback: UpdateList, ErrCallback: UpdateList };
  window.CallOnOpen(() => UIRes.LoadOtherRes('other/outfits', target));
}

/** Shows a figure's picture behind its row. If there is none, the row is plain, and false is returned. */
export function ShowFigureCard(row: PictureWidget, figure: number | string): boolean {
  const url = `other/outfits/${figure}.png`;
  const isMissing = !Extra('outfitPreviews') || UIRes.IsMissing(url);
  row.SetImage(isMissing ? plainRowUrl : url, isMissing ? plainRowMiddle : null);
  return !isMissing;
}
