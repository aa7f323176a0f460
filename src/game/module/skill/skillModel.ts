import type { MUIImage } from '#engine/ui/base/image';
import { UIModel } from '#game/base/effect/uiModel';
import { Mgr } from '#game/main/mgr';
import { forever, rotateBy } from '#platform/action';

const auraDegreesPerSecond = 60;

/** The animated model on the skill pages, in front of a rotating light. */
export class SkillModel {
  private _model: UIModel | null = null;
  private _aura: MUIImage | null = null;

  Show(container: MUIImage, aura: MUIImage): void {
    this.Hide();
    if (!aura.anchorX) {
      aura.setAnchor(0.5, 0.5);
      aura.setPosition(aura.x + aura.width / 2, aura.y + aura.height / 2);
    }
    aura.runAction(forever(rotateBy(auraDegreesPerSecond, -360)));
    const model = new UIModel(Mgr.player.mainPlayer.job === 2 ? 'character1' : 'character7');
    model.setPosition(container.width / 2, 0);
    model.scale = 1;
    container.addChild(model);
    this._model = model;
    this._aura = aura;
  }

  Hide(): void {
    this._aura?.stopAllActions();
    this._model?.Dispose();
    this._model = this._aura = null;
  }
}
