import { MAnimationGroup } from '#engine/animation/animationGroup';
import { DisplayNode } from '#engine/common/displayNode';
import type { UIModel } from '#game/base/effect/uiModel';
import { SceneObjUtil } from '#game/base/scene/sceneObjUtil';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { CreatePlayerFigure } from '#game/module/player/heroModel';
import { call, delay, forever, sequence } from '#platform/action';

/** Places of the footprints around the figure, in the order in which they appear. */
const printPositions = [
  [-150, 6],
  [40, -30],
  [190, 10],
  [-60, 34],
  [110, 40],
  [-210, 36],
  [20, 10],
] as const;
const [printIntervalSeconds, printScale] = [0.28, 1.9];

/** Shows the footprints of a growth line's look: they appear around a standing figure again and again. */
export class FootprintsModel extends DisplayNode {
  private readonly _figure: UIModel = CreatePlayerFigure(Mgr.player.mainPlayer);
  private readonly _footprints: readonly MAnimationGroup[];
  private _nextPrintIndex = 0;

  constructor(layer: number) {
    super();
    this._footprints = printPositions.map(([x, y]) => {
      const footprint = new MAnimationGroup();
      footprint.setPosition(x, y);
      footprint.setScale(printScale);
      this.addChild(footprint, -y);
      return footprint;
    });
    this._figure.setScale(0.84);
    this.addChild(this._figure, 0);
    this.SetModelId(layer);
    this.runAction(
      forever(
        sequence(
          call(() => this._ShowNextPrint()),
          delay(printIntervalSeconds),
        ),
      ),
    );
  }

  SetModelId(layer: number): void {
    for (const footprint of this._footprints)
      footprint.SetResUrlNoAction(SceneObjUtil.GetUIModelUrl(layer, EnumResline.STEP)!);
  }

  private _ShowNextPrint(): void {
    const footprint = this._footprints[this._nextPrintIndex++ % printPositions.length];
    footprint.Rewind();
    footprint.ForceDoAction('stand');
  }

  override Dispose(): void {
    if (this.bDispose) return;
    for (const part of [this._figure, ...this._footprints]) part.Dispose();
    super.Dispose();
  }
}
