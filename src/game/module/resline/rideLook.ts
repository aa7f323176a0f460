import type { MUIImage } from '#engine/ui/base/image';
import { UIModel } from '#game/base/effect/uiModel';
import { EnumResline } from '#game/data/enumResline';
import { SwordMoveModel } from './rideMove';
import { FootprintsModel } from './rideSteps';

export type LineModel = UIModel | FootprintsModel | SwordMoveModel;

/** Returns the model of a growth line's look. Some looks are shown on a figure. */
export function LineModelOf(type: number, layer: number): LineModel {
  if (type === EnumResline.STEP) return new FootprintsModel(layer);
  return type === EnumResline.ZHAOSHI ? new SwordMoveModel(layer) : new UIModel(layer, type);
}

/** The look that a growth line's page shows. */
export class LineModelView {
  private _model: LineModel | null = null;

  constructor(
    private readonly _parent: MUIImage,
    private readonly _type: number,
  ) {}

  Show(layer: number): void {
    if (this._model) this._model.SetModelId(layer);
    else {
      this._model = LineModelOf(this._type, layer);
      this._model.setPosition(this._parent.width / 2, 0);
      this._parent.addChild(this._model);
    }
    this._model.setScale(1);
  }

  RemoveModel(): void {
    this._model?.Dispose();
    this._model = null;
  }
}
