import type { PictureWidget } from '#engine/ui/base/pictureWidget';
import { UIRes } from '#engine/ui/base/uiRes';
import { Extra } from '#game/data/extras';

const plainRowUrl = 'public/image/letters/slip.png';
const plainRowMiddle = { x: 40, y: 30, width: 40, height: 32 };

/** Shows a figure's picture behind its row. If there is none, the row is plain, and false is returned. */
export function ShowFigureCard(row: PictureWidget, figure: number | string): boolean {
  const url = `other/outfits/${figure}.png`;
  const isMissing = !Extra('outfitPreviews') || UIRes.IsMissing(url);
  row.SetImage(isMissing ? plainRowUrl : url, isMissing ? plainRowMiddle : null);
  return !isMissing;
}
