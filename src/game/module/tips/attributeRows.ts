import { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { AttributeLine } from '#game/utils/itemTexts';
import type { CardLayout } from './cardLayout';

export const lineHeight = 32;
const [dim, better] = ['0xcdbfa5', '0xa9dd8d'];
export const worse = '0xff9b84';

/** The values of a piece, one below the other; beside each, by how much it differs from the worn piece's. */
export class AttributeRows {
  private readonly _labels: MUILabel[] = [];

  constructor(
    private readonly _card: MUIPanel,
    private readonly _place: MUILabel,
  ) {}

  Clear(): void {
    for (const label of this._labels.splice(0)) label.destroy();
  }

  Add(card: CardLayout, [name, value]: AttributeLine, old: ReadonlyMap<string, string> | null): void {
    const { width } = this._place;
    const difference = old ? Number.parseFloat(value) - Number.parseFloat(old.get(name) ?? '0') : 0;
    card.Add(
      true,
      lineHeight,
      this._Label(name, width, dim),
      this._Label(value, old ? width - 120 : width),
      ...(difference
        ? [this._Label(`${difference > 0 ? '▲' : '▼'} ${Math.abs(difference)}`, width, difference > 0 ? better : worse)]
        : []),
    );
  }

  private _Label(text: string, width: number, color?: string): MUILabel {
    const label = new MUILabel();
    label.ParseJson(this._place.jsonobj!);
    label.Init();
    label.SetUISize(width);
    label.SetTextAlign(color === dim ? 0 : 2);
    if (color) label.SetColor(color);
    label.SetString(text);
    label.setPosition(this._place.x, 0);
    this._card.addChild(label);
    this._labels.push(label);
    return label;
  }
}
