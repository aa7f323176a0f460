import type { MUIImage } from '#engine/ui/base/image';
import { UIRes } from '#engine/ui/base/uiRes';
import { UIUtil } from '#engine/utils/uiUtil';
import { SoundType } from '#game/base/sound/soundType';
import { knownItems } from '#game/data/knownItems';
import { GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ResStepDataInfoToClientMessage, ResThrowResultToClientMessage } from '#game/module/step/stepMessages';
import { BuBuGaoShengMain } from '#game/ui/dailyactivity/panel';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { EnumActivityKey } from '#game/ways/activityKinds';
import { ActivityUtil } from '#game/ways/activityUtil';
import {
  type Action,
  call,
  curves,
  delay,
  ease,
  fadeIn,
  fadeOut,
  forever,
  frames,
  moveBy,
  scaleTo,
  sequence,
  together,
} from '#platform/action';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { Sprite } from '#platform/sprite';
import type { ActivityPage } from './activityPage';
import type { ActivityVo } from './activityVo';
import { TMainPlayer } from './tMainPlayer';

const artFolder = 'other/huodong/bubugaosheng';
const lastBoxId = 22;
/** Pictures of rewards that aren't items: a doubled reward at the next throw, and another throw. */
const specialIcons: Readonly<Record<number, string>> = { 888: 'cheng2', [knownItems.die]: 'touzixiao' };
const iconShareOfBox = 0.62;
const fallPx = 100;
const bounceCount = 3;
const gravityPx = 1200;
const firstRollFrame = 3;
const rollFrameCount = 16;
const rollFrameSeconds = 0.04;

/** Creates the icon of a reward, with that width. */
export function AwardIcon(model: number, width: number): Node {
  const mark = specialIcons[model];
  const icon = mark ? UIUtil.GetIconByUrl(`${artFolder}/image/${mark}.png`) : ItemUtil.GetItemIcon(model);
  icon.setAnchor(0.5, 0.5);
  icon.scale = width / icon.width;
  return icon;
}

const FallSeconds = (height: number) => Math.sqrt((2 * height) / gravityPx);

/** The die falls and bounces a few times, each time lower. */
function BounceAction(): Action {
  const parts = [ease(moveBy(FallSeconds(fallPx), 0, -fallPx), curves.sineIn)];
  for (let i = 1; i <= bounceCount; i++) {
    const height = fallPx * (1 / bounceCount) ** i;
    const fallSeconds = FallSeconds(height);
    parts.push(
      ease(moveBy(fallSeconds, 0, height), curves.sineOut),
      ease(moveBy(fallSeconds, 0, -height), curves.sineIn),
    );
  }
  return sequence(...parts);
}

/** Promotion page: the dice road (步步高升). The player's figure walks as many boxes as the die shows. */
export class BuBuGaoShengMainExt extends BuBuGaoShengMain implements ActivityPage {
  /** True while an answer is awaited or the figure moves. */
  setOperationLocked = false;
  private _boxes!: readonly MUIImage[];
  private readonly _awardIcons: Node[] = [];
  private _figure: TMainPlayer | null = null;
  private _dieSprite: Sprite | null = null;

  override Init(): void {
    super.Init();
    this.imgStand.visible = false;
    this._boxes = Array.from({ length: lastBoxId + 1 }, (_, i) => this[`cell${i + 1}` as 'cell1']);
    this.btnGo.OnClick(() => this.RequestThrow());
    this.btnJia.OnClick(() => ActivityUtil.OpenGuidePanel(EnumActivityKey.M_BBGS));
    ActivityUtil.MarkOf(EnumActivityKey.M_BBGS).ShowOnDot(this.imgWarn);
    this.btnJiangLi.OnClick(() => Mgr.uiMgr.ShowPanelByType('BuBuGaoShengFrame1Ext'));
    GameEventMgr.AddEventListener(this, new ResStepDataInfoToClientMessage().getId(), () => this.UpdateView());
    GameEventMgr.AddEventListener(this, new ResThrowResultToClientMessage().getId(), () => this.doActionThrow());
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnGo);
    // Shows the last known floor until the answer arrives.
    this.imgNum.SetString(Mgr.step.stepDataInfo?.layer ?? '');
    this.RequestUpdateView();
  }

  override OnHide(): void {
    // It may still be loading, and would open over another tab.
    Mgr.uiMgr.HidePanelByType('BuBuGaoShengAwardExt');
    super.OnHide();
  }

  SetActivityList([activity]: readonly ActivityVo[]): void {
    this.UpdateSingleActivity(activity);
  }

  UpdateSingleActivity(activity?: ActivityVo): void {
    this._ShowDice();
    this.labTime.FormatHtmlText(activity?.durationStr || '???');
  }

  private _ShowDice(): void {
    this.labTime1.FormatHtmlText(Mgr.step.GetRequestItemAmount());
  }

  RequestUpdateView(): void {
    this.setOperationLocked = true;
    Mgr.step.SendReqStepDataInfoToGameMessage();
  }

  RequestThrow(): void {
    if (this.setOperationLocked) return;
    // The server refuses a throw without dice, and sends no answer then.
    this.setOperationLocked = Mgr.step.GetRequestItemAmount() > 0;
    Mgr.step.SendReqThrowToGameMessage();
  }

  getPositionByBoxId = (id: number): Point => {
    const { x, y, width, height } = this._boxes[id];
    return { x: x + width / 2, y: y + height / 2 };
  };

  UpdateView(): void {
    const { stepDataInfo: roadInfo, throwResultParam: throwResult } = Mgr.step;
    if (!roadInfo) return;
    this.imgNum.SetString(roadInfo.layer);
    for (const icon of this._awardIcons.splice(0)) icon.destroy();
    for (const [i, { mod }] of roadInfo.awardInfos.entries()) {
      const box = this._boxes[i + 1];
      const icon = AwardIcon(mod, box.width * iconShareOfBox);
      icon.setPosition(box.width / 2, box.height * 0.56);
      box.addChild(icon);
      this._awardIcons.push(icon);
    }
    if (!this._figure) {
      this._figure = new TMainPlayer(this.getPositionByBoxId);
      this.panPreview.addChild(this._figure);
    }
    const figure = this._figure;
    if (throwResult?.upgraded) figure.doFlyIn(0, () => figure.doWalkTo(0, throwResult.boxId, () => this._OnArrived()));
    else
      figure.doFlyIn(roadInfo.boxId, () => {
        this._MarkBox(roadInfo.boxId);
        this.setOperationLocked = false;
      });
    this.imgStand.visible = false;
  }

  private _MarkBox(boxId: number): void {
    const { x, y } = this.getPositionByBoxId(boxId);
    this.imgStand.visible = true;
    this.imgStand.setPosition(x - this.imgStand.width / 2, y - this.imgStand.height / 2);
  }

  private _OnArrived(): void {
    const { throwResultParam: throwResult } = Mgr.step;
    if (throwResult) this._MarkBox(throwResult.boxId);
    this.setOperationLocked = false;
    Mgr.uiMgr.ShowPanelByType('BuBuGaoShengAwardExt').Update();
  }

  doActionThrow(): void {
    const { throwResultParam: throwResult } = Mgr.step;
    const figure = this._figure;
    if (!throwResult || !figure) return;
    this.setOperationLocked = true;
    this._ShowDice();
    this.runActionThrowDice(throwResult.num, () => {
      this.imgStand.visible = false;
      if (throwResult.upgraded)
        figure.doWalkTo(throwResult.oldBoxId, lastBoxId, () => figure.doFlyOut(() => this.RequestUpdateView()));
      else figure.doWalkTo(throwResult.oldBoxId, throwResult.boxId, () => this._OnArrived());
    });
  }

  runActionThrowDice(num: number, OnDone: () => void): void {
    this._dieSprite?.destroy();
    this.imgShaizi.visible = false;
    const { x, y, width, height, parent } = this.imgShaizi;
    const die = new Sprite();
    this._dieSprite = die;
    parent!.addChild(die);
    die.setAnchor(0.5, 0.5);
    die.setPosition(x + width / 2, y + height / 2 + fallPx);
    die.opacity = 0;
    const rollFrames = Array.from({ length: rollFrameCount }, (_, i) =>
      UIRes.GetResByUrl(`${artFolder}/animation/${String(i + firstRollFrame).padStart(5, '0')}.png`),
    );
    const rollAction = die.runAction(forever(frames(rollFrames, rollFrameSeconds)));
    Mgr.gameSoundMgr.PlaySound('dice', SoundType.UI);
    const ShowResult = call(() => {
      die.stopAction(rollAction);
      die.frame = UIRes.GetResByUrl(`${artFolder}/image/touzi${num}.png`);
    });
    const disappearAction = together(fadeOut(0.2), scaleTo(0.2, 0));
    const reappearAction = together(fadeIn(0.2), scaleTo(0.2, 1));
    die.runAction(fadeIn(0.3));
    die.runAction(
      sequence(BounceAction(), delay(0.5), disappearAction, delay(0.1), ShowResult, reappearAction, call(OnDone)),
    );
  }
}
