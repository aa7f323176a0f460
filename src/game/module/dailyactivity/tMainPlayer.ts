import { EnumActionName } from '#engine/animation/animationDefine';
import { MAnimationGroup } from '#engine/animation/animationGroup';
import { ToolMap } from '#engine/common/toolMap';
import { SceneObjUtil } from '#game/base/scene/sceneObjUtil';
import { Mgr } from '#game/main/mgr';
import { call, ease, moveTo, rateIn, rateOut, sequence } from '#platform/action';
import type { Point } from '#platform/point';

const [toTheRight, height, flight, pace, rate] = [2, 500, 1, 200, 1.5];

const firstBody = 1;

/** The player's own figure, as he goes about, on the road of a game. */
export class TMainPlayer extends MAnimationGroup {
  private _direction = toTheRight;

  constructor(private readonly _PlaceOf: (box: number) => Point) {
    super();
    this.UpdateWithMainPlayer();
  }

  UpdateWithMainPlayer(): void {
    const { mainPlayer } = Mgr;
    const body = mainPlayer ? SceneObjUtil.GetSceneBodyId(mainPlayer) : firstBody;
    this.SetResUrlNoAction(SceneObjUtil.GetPlayerBodyUrl(body));
    const weapon = mainPlayer && SceneObjUtil.GetSceneWepIdAndUrl(mainPlayer);
    if (weapon) this.AddBindPart(weapon, SceneObjUtil.BIND_ACTION_LAYER_GUANGWU);
    const { BIND_ACTION_LAYER_WING, guangyiActionMapping } = SceneObjUtil;
    if (mainPlayer?.sWingResUrl) this.AddBindPart(mainPlayer.sWingResUrl, BIND_ACTION_LAYER_WING, guangyiActionMapping);
    this._Show(EnumActionName.STAND);
  }

  private _Show(action: string): void {
    this.DoAction(action, this._direction);
  }

  private _Stand = () => call(() => this._Show(EnumActionName.STAND));

  doFlyIn(box: number, Done: () => void): void {
    const { x, y } = this._PlaceOf(box);
    this.stopAllActions();
    this.setPosition(x, y + height);
    this._Show(EnumActionName.JUMP_SKY2);
    this.runAction(sequence(ease(moveTo(flight, x, y), rateOut(rate)), this._Stand(), call(Done)));
  }

  doFlyOut(Done: () => void): void {
    this.stopAllActions();
    this._Show(EnumActionName.JUMP_SKY2);
    const { x, y } = this;
    this.runAction(sequence(ease(moveTo(flight, x, y + height), rateIn(rate)), this._Stand(), call(Done)));
  }

  /** Box by box, and never back. */
  doWalkTo(from: number, to: number, Done: () => void): void {
    this.stopAllActions();
    const steps = [];
    for (let box = from; box < to; box++) {
      const [start, end] = [this._PlaceOf(box), this._PlaceOf(box + 1)];
      const Turn = () => {
        this._direction = ToolMap.CalcDirSlant(start.x, -start.y, end.x, -end.y);
        this._Show(EnumActionName.RUN);
      };
      steps.push(call(Turn), moveTo(Math.hypot(end.x - start.x, end.y - start.y) / pace, end.x, end.y));
    }
    this.runAction(sequence(...steps, this._Stand(), call(Done)));
  }
}
