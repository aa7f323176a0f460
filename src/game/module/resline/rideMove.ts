import { DisplayNode } from '#engine/common/displayNode';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { UIModel } from '#game/base/effect/uiModel';
import { EnumResline } from '#game/data/enumResline';
import { RankImageUrl } from './rideRanks';

const { ZHAOSHI } = EnumResline;
const nameImageYPx = 290;

/** Shows a sword move (招式): a figure that repeats its attack in front of the move's name. */
export class SwordMoveModel extends DisplayNode {
  private readonly _nameImage = new UIPicture();
  private readonly _figure: UIModel;

  constructor(layer: number) {
    super();
    this._nameImage.setAnchor(0.5, 0.5);
    this._nameImage.setPosition(0, nameImageYPx);
    this._nameImage.scale = 1.35;
    this.addChild(this._nameImage, 0);
    this._figure = new UIModel(layer, ZHAOSHI);
    this._figure.setScale(1.25);
    this.addChild(this._figure, 1);
    this.SetModelId(layer);
  }

  SetModelId(layer: number): void {
    this._nameImage.SetUrl(RankImageUrl(ZHAOSHI, 'word', layer));
    this._figure.SetModelId(layer);
  }

  override Dispose(): void {
    if (this.bDispose) return;
    this._figure.Dispose();
    super.Dispose();
  }
}
