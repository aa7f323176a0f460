import { DisplayNode } from '#engine/common/displayNode';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { UIModel } from '#game/base/effect/uiModel';
import { EnumResline } from '#game/data/enumResline';
import { LinePicture } from './rideRanks';

const { ZHAOSHI } = EnumResline;
const wordHeightPx = 290;

/** Shows a sword move (招式): a figure that repeats its attack in front of the move's name. */
export class RideMove extends DisplayNode {
  private readonly _word = new UIPicture();
  private readonly _master: UIModel;

  constructor(layer: number) {
    super();
    this._word.setAnchor(0.5, 0.5);
    this._word.setPosition(0, wordHeightPx);
    this._word.scale = 1.35;
    this.addChild(this._word, 0);
    this._master = new UIModel(layer, ZHAOSHI);
    this._master.setScale(1.25);
    this.addChild(this._master, 1);
    this.SetModelId(layer);
  }

  SetModelId(layer: number): void {
    this._word.SetUrl(LinePicture(ZHAOSHI, `word${layer}`));
    this._master.SetModelId(layer);
  }

  override Dispose(): void {
    if (this.bDispose) return;
    this._master.Dispose();
    super.Dispose();
  }
}
