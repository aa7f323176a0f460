import { EnumActionName } from '#engine/animation/animationDefine';
import { MAnimationGroup } from '#engine/animation/animationGroup';
import { ToolMap } from '#engine/common/toolMap';
import { SceneObjUtil } from '#game/base/scene/sceneObjUtil';
import { Mgr } from '#game/main/mgr';
import { call, ease, moveTo, rateIn, rateOut, sequence } from '#platform/action';
import type { Point } from '#platform/point';

const directionRight = 2;
const flightHeightPx = 500;
const flightSeconds = 1;
const walkPxPerSecond = 200;
const easingRate = 1.5;

const defaultBodyId = 1;

/** The player's figure on the dice road. It looks like the player. */
export class TMainPlayer extends MAnimationGroup {
  private _direction = directionRight;

  constructor(private readonly _PositionOf: (boxId: number) => Point) {
    super();
    this.UpdateWithMainPlayer();
  }

  UpdateWithMainPlayer(): void {
    const { mainPlayer } = Mgr;
    const body = mainPlayer ? SceneObjUtil.GetSceneBodyId(mainPlayer) : defaultBodyId;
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

  private _StandAction = () => call(() => this._Show(EnumActionName.STAND));

  doFlyIn(boxId: number, OnDone: () => void): void {
    const { x, y } = this._PositionOf(boxId);
    this.stopAllActions();
    this.setPosition(x, y + flightHeightPx);
    this._Show(EnumActionName.JUMP_SKY2);
    this.runAction(sequence(ease(moveTo(flightSeconds, x, y), rateOut(easingRate)), this._StandAction(), call(OnDone)));
  }

  doFlyOut(OnDone: () => void): void {
    this.stopAllActions();
    this._Show(EnumActionName.JUMP_SKY2);
    const { x, y } = this;
    this.runAction(
      sequence(
        ease(moveTo(flightSeconds, x, y + flightHeightPx), rateIn(easingRate)),
        this._StandAction(),
        call(OnDone),
      ),
    );
  }

  /** Walks from box to box, always forward. */
  doWalkTo(startBox: number, endBox: number, OnDone: () => void): void {
    this.stopAllActions();
    const steps = [];
    for (let boxId = startBox; boxId < endBox; boxId++) {
      const [start, end] = [this._PositionOf(boxId), this._PositionOf(boxId + 1)];
      const TurnToNextBox = () => {
        this._direction = ToolMap.CalcDirSlant(start.x, -start.y, end.x, -end.y);
        this._Show(EnumActionName.RUN);
      };
      steps.push(
        call(TurnToNextBox),
        moveTo(Math.hypot(end.x - start.x, end.y - start.y) / walkPxPerSecond, end.x, end.y),
      );
    }
    this.runAction(sequence(...steps, this._StandAction(), call(OnDone)));
  }
}
