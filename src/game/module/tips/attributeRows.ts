import { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { AttributeLine } from '#game/utils/itemTexts';
import type { CardLayout } from './cardLayout';

export const rowHeightPx = 32;
const nameColor = '0xcdbfa5';
const betterColor = '0xa9dd8d';
export const worseColor = '0xff9b84';

/** The attributes on an item card, one below the other, each with the difference to the worn piece. */
export class AttributeRows {
  private readonly _labels: MUILabel[] = [];

  constructor(
    private readonly _card: MUIPanel,
    private readonly _template: MUILabel,
  ) {}

  Clear(): void {
    for (const label of this._labels.splice(0)) label.destroy();
  }

  Add(card: CardLayout, [name, value]: AttributeLine, wornValues: ReadonlyMap<string, string> | null): void {
    const { width } = this._template;
    const gain = wornValues ? Number.parseFloat(value) - Number.parseFloat(wornValues.get(name) ?? '0') : 0;
    // Shares have up to two decimals.
    const difference = Number(gain.toFixed(2));
    card.Add(
      true,
      rowHeightPx,
      this._CreateLabel(name, width, nameColor),
      this._CreateLabel(value, wornValues ? width - 120 : width),
      ...(difference
        ? [
            this._CreateLabel(
              `${difference > 0 ? '▲' : '▼'} ${Math.abs(difference)}`,
              width,
              difference > 0 ? betterColor : worseColor,
            ),
          ]
        : []),
    );
  }

  private _CreateLabel(text: string, width: number, color?: string): MUILabel {
    const label = new MUILabel();
    label.ParseJson(this._template.jsonobj!);
    label.Init();
    label.SetUISize(width);
    label.SetTextAlign(color === nameColor ? 0 : 2);
    if (color) label.SetColor(color);
    label.SetString(text);
    label.setPosition(this._template.x, 0);
    this._card.addChild(label);
    this._labels.push(label);
    return label;
  }
}
