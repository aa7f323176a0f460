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

/** How often the lit button is chosen anew. */
const updateSeconds = 0.1;
const pulseSeconds = 0.6;
const lightUrl = 'other/zhujiemian/image/mainScreen/main-rage.png';

/** True until auto-fight opens: the player has to press the attack button. */
const MustAttackByHand = () =>
  !BtnGroupUtil.CheckOpenFunctionCondition(BtnGroupUtil.M_SHORTCUT2, BtnGroupUtil.SHORT2_HOOK);

/**
 * Lights the button that a new player should press next: the attack button beside a monster, a new skill in a fight, or
 * the jump button.
 */
export class ButtonGuide {
  /** The button that is lit now. */
  litButton: MUIButton | null = null;
  private readonly _glow = new UIPicture();

  constructor(
    private readonly _skills: readonly SkillButton[],
    private readonly _jumpButton: MUIButton,
  ) {
    this._glow.setAnchor(0.5, 0.5);
    // The timer ends with the button.
    TimerUtil.TimeUpdate(() => this._UpdateLitButton(), this._jumpButton, updateSeconds);
  }

  private _UpdateLitButton(): void {
    if (this._glow.destroyed) return;
    const button = this._ChooseButton();
    if (button !== this.litButton) this._SetGlow(button);
  }

  private _SetGlow(button: MUIButton | null): void {
    this.litButton = button;
    const { _glow: glow } = this;
    glow.stopAllActions();
    glow.removeFromParent();
    if (!button) return;
    glow.SetUrl(lightUrl);
    glow.setPosition(button.width / 2, button.height / 2);
    const size = button.width * 1.7;
    glow.setContentSize(size, size);
    button.addChild(glow, -9);
    const pulseTo = (scale: number) => ease(scaleTo(pulseSeconds, scale), curves.sineInOut);
    glow.runAction(forever(sequence(pulseTo(1.2), pulseTo(0.95))));
  }

  private _ChooseButton(): MUIButton | null {
    const player = Mgr.mainPlayer;
    if (!player || Mgr.sceneMap.bChangingState || player.IsDeadState()) return null;
    const row = Q_mission_base.Get(Mgr.task.aCurTaskId);
    if (row?.q_mission_type === NpcSubTaskType.TASK_USE_PROPS) return this._jumpButton;
    if (this._IsOnDangerMark(player)) return this._jumpButton;
    if (player.oCtrlAutoFight?.nAutoAttackGID) return this._UnusedSkillButton();
    const monster = player.IsMoving() ? null : this._MonsterToAttack(row);
    return monster && (MustAttackByHand() || !monster.IsNormalMonster()) ? this._skills[normalSkillIndex] : null;
  }

  /**
   * Returns the monster that the player should attack: one of the quest, or any in a dungeon while the player fights by
   * hand.
   */
  private _MonsterToAttack(row: Q_mission_base | null | undefined): SceneMonster | null {
    const isInDungeon = Mgr.zone.IsInZoneMap();
    if (isInDungeon ? Mgr.player.isAutoFight : row?.q_mission_type !== NpcSubTaskType.TASK_MONSTER) return null;
    const monster = Mgr.player.ChooseMonster();
    const isWanted = isInDungeon || monster?.nBodyModelId === TaskUtil.GetTaskCondition(row!.q_mission_id).conditionId;
    return isWanted ? monster : null;
  }

  /** True if the player stands on a danger mark and doesn't move away. */
  private _IsOnDangerMark(player: SceneMainPlayer): boolean {
    return !Mgr.player.isAutoFight && !player.IsMoving() && !!SceneEffect.DangerMarkAt(player);
  }

  /** Returns the button of a skill that has never been used. */
  private _UnusedSkillButton(): MUIButton | null {
    const isUnused = ({ data, cdImg }: SkillButton, i: number) =>
      i !== normalSkillIndex && i !== specialSkillIndex && data?.FullLevel() === 1 && !data.Exp() && !cdImg.isCd;
    return this._skills.find(isUnused) ?? null;
  }
}
