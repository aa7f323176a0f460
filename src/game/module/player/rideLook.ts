import type { MUIImage } from '#engine/ui/base/image';
import { UIModel } from '#game/base/effect/uiModel';
import { EnumResline } from '#game/data/enumResline';
import { RideSteps } from './rideSteps';

/** The look that a page is about, alive. Footprints are left by somebody who walks. */
export class RideLook {
  private _model: UIModel | RideSteps | null = null;

  constructor(
    private readonly _place: MUIImage,
    private readonly _type: number,
  ) {}

  Show(layer: number): void {
    if (this._model) this._model.SetModelId(layer);
    else {
      this._model = this._type === EnumResline.STEP ? new RideSteps(layer) : new UIModel(layer, this._type);
      this._model.setPosition(this._place.width / 2, 0);
      this._place.addChild(this._model);
    }
    this._model.setScale(1);
  }

  Leave(): void {
    this._model?.Dispose();
    this._model = null;
  }
}
