import type { MUIButton } from '#engine/ui/base/button';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { TimerUtil } from '#engine/utils/timerUtil';
import { SceneEffect } from '#game/base/scene/obj/sceneEffect';
import type { SceneMainPlayer } from '#game/base/scene/obj/sceneMainPlayer';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { Q_mission_base } from '#game/data/bean/tasks';
import { Mgr } from '#game/main/mgr';
import { NpcSubTaskType } from '#game/module/task/taskTypes';
import { TaskUtil } from '#game/module/task/taskUtil';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { curves, ease, forever, scaleTo, sequence } from '#platform/action';
import { normalSkillIndex, type SkillButton, specialSkillIndex } from './skillBar';

/** In seconds. */
const glance = 0.1;
const breath = 0.6;
const lightUrl = 'other/zhujiemian/image/mainScreen/main-rage.png';

/** Until he has learnt to fight by himself. */
const BladeIsHis = () => !BtnGroupUtil.CheckOpenFunctionCondition(BtnGroupUtil.M_SHORTCUT2, BtnGroupUtil.SHORT2_HOOK);

/** What a newcomer is asked for and hasn't pressed yet is lit: the blade beside his prey, a new art in a fight, the leap. */
export class FirstSteps {
  /** What is lit now. */
  button: MUIButton | null = null;
  private readonly _light = new UIPicture();

  constructor(
    private readonly _skills: readonly SkillButton[],
    private readonly _leap: MUIButton,
  ) {
    this._light.setAnchor(0.5, 0.5);
    // It ends with the bar.
    TimerUtil.TimeUpdate(() => this._Look(), this._leap, glance);
  }

  private _Look(): void {
    if (this._light.destroyed) return;
    const button = this._Choose();
    if (button !== this.button) this._Light(button);
  }

  private _Light(button: MUIButton | null): void {
    this.button = button;
    const { _light: light } = this;
    light.stopAllActions();
    light.removeFromParent();
    if (!button) return;
    light.SetUrl(lightUrl);
    light.setPosition(button.width / 2, button.height / 2);
    const size = button.width * 1.7;
    light.setContentSize(size, size);
    button.addChild(light, -9);
    const Breathe = (scale: number) => ease(scaleTo(breath, scale), curves.sineInOut);
    light.runAction(forever(sequence(Breathe(1.2), Breathe(0.95))));
  }

  private _Choose(): MUIButton | null {
    const player = Mgr.mainPlayer;
    if (!player || Mgr.sceneMap.bChangingState || player.IsDeadState()) return null;
    const row = Q_mission_base.Get(Mgr.task.aCurTaskId);
    if (row?.q_mission_type === NpcSubTaskType.TASK_USE_PROPS) return this._leap;
    if (this._IsInDanger(player)) return this._leap;
    if (player.oCtrlAutoFight?.nAutoAttackGID) return this._NewSkill();
    const nearest = player.IsMoving() ? null : this._Foe(row);
    return nearest && (BladeIsHis() || !nearest.IsNormalMonster()) ? this._skills[normalSkillIndex] : null;
  }

  /** Whom the blade would strike, if he has come for him: his task's prey, or anybody in a dungeon where he fights himself. */
  private _Foe(row: Q_mission_base | null | undefined): SceneMonster | null {
    const isInside = Mgr.zone.IsInZoneMap();
    if (isInside ? Mgr.player.isAutoFight : row?.q_mission_type !== NpcSubTaskType.TASK_MONSTER) return null;
    const nearest = Mgr.task.ChoosePrey();
    return isInside || nearest?.nBodyModelId === TaskUtil.GetTaskCondition(row!.q_mission_id).conditionId
      ? nearest
      : null;
  }

  /** A circle closes around him, and nobody steps aside for him. */
  private _IsInDanger(player: SceneMainPlayer): boolean {
    return !Mgr.player.isAutoFight && !player.IsMoving() && !!SceneEffect.DangerMarkAt(player);
  }

  /** Never cast yet. */
  private _NewSkill(): MUIButton | null {
    const IsNew = ({ data, cdImg }: SkillButton, i: number) =>
      i !== normalSkillIndex && i !== specialSkillIndex && data?.FullLevel() === 1 && !data.Exp() && !cdImg.isCd;
    return this._skills.find(IsNew) ?? null;
  }
}
