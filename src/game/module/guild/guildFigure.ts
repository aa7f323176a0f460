import type { MUIImage } from '#engine/ui/base/image';
import { UIModel } from '#game/base/effect/uiModel';
import { Extra, type Extras } from '#game/data/extras';
import { ShowFigure } from '#game/utils/parts';

const emptyImageUrl = 'public/image/touming.png';

/** Shows a picture of the guild's flag or boss, or the animated figure that the server has for this guild level. */
export function ShowGuildFigure(image: MUIImage, url: string, kind: keyof Extras['guildFigures'], level: number): void {
  const figureBase = Extra('guildFigures')[kind];
  image.SetImage(figureBase ? emptyImageUrl : url);
  for (const child of [...image.children]) if (child instanceof UIModel) child.Dispose();
  if (figureBase) ShowFigure(image, figureBase + level);
}
