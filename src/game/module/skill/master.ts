import type { MUIImage } from '#engine/ui/base/image';
import { UIModel } from '#game/base/effect/uiModel';
import { Mgr } from '#game/main/mgr';
import { forever, rotateBy } from '#platform/action';

/** Who strikes with a blade, and with a fan. */
const looks: Readonly<Record<number, number>> = { 1: 3007, 2: 3001 };
const round = 60;

/** Whoever shows the skills, alive before a light that turns. */
export class Master {
  private _model: UIModel | null = null;
  private _aura: MUIImage | null = null;

  Enter(place: MUIImage, aura: MUIImage): void {
    this.Leave();
    if (!aura.anchorX) {
      aura.setAnchor(0.5, 0.5);
      aura.setPosition(aura.x + aura.width / 2, aura.y + aura.height / 2);
    }
    aura.runAction(forever(rotateBy(round, -360)));
    const model = new UIModel(looks[Mgr.player.mainPlayer.job] ?? looks[1]);
    model.setPosition(place.width / 2, 0);
    model.scale = 1;
    place.addChild(model);
    this._model = model;
    this._aura = aura;
  }

  Leave(): void {
    this._aura?.stopAllActions();
    this._model?.Dispose();
    this._model = this._aura = null;
  }
}
