import { EnumActionType } from '#engine/animation/animationDefine';
import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import { TimeTaskMgr } from '#engine/utils/timeTaskMgr';
import { EffectUtil } from '#game/base/effect/effectUtil';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { SceneNpc } from '#game/base/scene/obj/sceneNpc';
import type { ScenePet } from '#game/base/scene/obj/scenePet';
import { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { EnumResline } from '#game/data/enumResline';
import { HuanhuaType } from '#game/data/huanhuaType';
import { Mgr } from '#game/main/mgr';
import { AttackResultInfo, type ResreslineAttackResultMessage } from './fightMessages';
import { EnumResultType, FightResultInfo } from './fightResultInfo';
import { FightUtil } from './fightUtil';
import { ShowRecoil } from './impact';
import { LoadDeathAnimations } from './loadFight';

const { TYPE_PET } = HuanhuaType;
/** The body of a monster that throws coins when it is hit. */
const coinMonsterBodyId = 23;
/** The maximum number of hits shown for one message. */
const maxHits = 100;
const hitIntervalMs = 200;
const companionEffectId = 5001;

/**
 * How the damage of one hit is split into several numbers: their shares and moments, and the moments of the hit
 * effects, in milliseconds.
 */
interface DamageSeries {
  damageNumbers: readonly (readonly [share: number, at: number])[];
  hitTimes: readonly number[];
}

const CreateEqualSeries = (share: number, ...times: number[]): DamageSeries => ({
  damageNumbers: times.map((at) => [share, at]),
  hitTimes: times,
});
const CreateSeries = (...damageNumbers: [share: number, at: number][]): DamageSeries => ({
  damageNumbers,
  hitTimes: damageNumbers.map(([, at]) => at),
});

const seriesByAttack: Readonly<Record<number, DamageSeries>> = {
  1: CreateEqualSeries(0.2, 300, 600, 900, 1200),
  2: CreateSeries([0.2, 200], [0.2, 300], [0.6, 700]),
  3: CreateSeries([0.2, 300], [0.3, 500], [0.5, 1100]),
};
/** An attack with equal, whole numbers. */
const equalHitsAttack = { attack: 4, times: [80, 160, 240, 320, 400, 480, 560], hits: [160, 320, 480] } as const;
const slowSeries = CreateSeries([0.3, 300], [0.3, 700], [0.4, 1200]);
const seriesByPattern: Readonly<Record<number, DamageSeries>> = {
  3: {
    damageNumbers: [
      [0.3, 200],
      [0.3, 300],
      [0.4, 500],
    ],
    hitTimes: [500, 1000, 1500],
  },
  5: slowSeries,
  10: slowSeries,
};
const defaultSeries = CreateSeries([0.2, 0], [0.2, 100], [0.6, 300]);

function RunLater(delayMs: number, Callback: () => void): void {
  TimeTaskMgr.AddTask(TimeTaskMgr.NORMAL_PRIORITY, Callback, null, null, delayMs, TimeTaskMgr.TYPE_SCENE);
}

/** Shows one attacker's hit on one target as numbers and effects. */
class HitDisplay {
  constructor(
    readonly attacker: SceneFightObject,
    readonly target: SceneFightObject,
    readonly result: FightResultInfo,
  ) {}

  private ShowNumber(value: number, delayMs: number): void {
    const { attacker, target, result } = this;
    RunLater(delayMs, () => FightUtil.CreateFightResultEffect(attacker, target, value, result.resultType));
  }

  private ShowEffect(delayMs: number): void {
    const { attacker, target, result } = this;
    RunLater(delayMs, () => {
      FightUtil.ShowAttackedEffect(attacker, target, result.skillm!, result.skillPublic);
      if (result.IsDoWound()) ShowRecoil(attacker, target);
    });
  }

  /** Shows several equal hits. */
  ShowEqualHits(damageEach: number, totalDamage: number): void {
    this.ShowNumber(damageEach, 0);
    for (let i = 1; i < Math.min(totalDamage / damageEach, maxHits); i++) {
      this.ShowNumber(damageEach, i * hitIntervalMs);
      this.ShowEffect(i * hitIntervalMs);
    }
  }

  ShowSingleHit(): void {
    this.ShowNumber(this.result.damage, 0);
    this.ShowEffect(0);
  }

  /** Splits the damage to fit the movement of the skill's animation. */
  ShowSplitHits(): void {
    const { damage, skillPublic } = this.result;
    if (!skillPublic) throw new Error('the skill of a hit has no row');
    const { q_attack_id: attack, q_use_effect: pattern } = skillPublic;
    if (attack === equalHitsAttack.attack) {
      for (const delayMs of equalHitsAttack.times) {
        this.ShowNumber(Math.trunc(damage / equalHitsAttack.times.length), delayMs);
        if ((equalHitsAttack.hits as readonly number[]).includes(delayMs)) this.ShowEffect(delayMs);
      }
      return;
    }
    const { damageNumbers, hitTimes } =
      seriesByAttack[attack] ?? seriesByPattern[Number.parseInt(pattern ?? '', 10)] ?? defaultSeries;
    for (const [i, [share, delayMs]] of damageNumbers.entries()) {
      this.ShowNumber(damage * share, delayMs);
      this.ShowEffect(hitTimes[i]);
    }
    for (const delayMs of hitTimes.slice(damageNumbers.length)) this.ShowEffect(delayMs);
  }
}

const FindObject = (gid: number) => Mgr.sceneObj.FindObject<SceneFightObject>(gid);

/** Called when the player has been hit: selects the attacker, and fights back if idle. */
function OnPlayerHit(attacker: SceneFightObject | null): void {
  const { nCurHp, nMaxHp } = Mgr.mainPlayer!;
  if (2 * nCurHp < nMaxHp) LoadDeathAnimations();
  // The source of lasting damage, such as poison, may be the player.
  if (!attacker || attacker === Mgr.mainPlayer || attacker.IsDeadState()) return;
  const selectedObject = Mgr.sceneObj.FindObject(Mgr.map.nCurtargetgid);
  const isNpc = selectedObject instanceof SceneNpc;
  // A chase would lead away from the NPC, who then can't hear the player any more.
  if (isNpc && Mgr.npc.isTalking) return;
  // Another selected target stays only if the player can attack it.
  if (!selectedObject || isNpc || Mgr.player.ReasonToStopAttack(selectedObject)) Mgr.map.SelTarget(attacker, false);
  if (attacker instanceof SceneMonster && !Mgr.mainPlayer!.isInFightState)
    Mgr.mainPlayer!.oCtrlAutoFight?.CounterAttack(attacker);
}

function ShowWound(target: SceneMonster, isByPlayer: boolean): void {
  if (isByPlayer)
    TimerUtil.SetTimeout(Mgr.gameSoundMgr, Mgr.gameSoundMgr.PlaySoundHit, ToolBase.RamdonRangeInt(100, 400));
  if (target.nJobId <= 0) target.SetStateShow(EnumActionType.WOUND);
}

export function ShowAttackResult(state: AttackResultInfo): void {
  // The attacker may be out of sight, and so null.
  const attacker = FindObject(state.sourceId.toGID());
  const target = FindObject(state.entityId.toGID());
  if (!target) return;
  if (Number(target.nBodyResId) === coinMonsterBodyId)
    Mgr.dropEffect.ShowGold(target, 10 + ToolBase.RamdonRangeInt(0, 5));
  const result = new FightResultInfo(state);
  const player = Mgr.mainPlayer;
  if (target === player) OnPlayerHit(attacker);
  if (result.IsDoWound() && target instanceof SceneMonster) ShowWound(target, attacker === player);
  const isOwn = attacker === player || target === player || (attacker instanceof SceneMonster && attacker.IsMyShadow());
  if (attacker !== target && result.damage > 0 && isOwn) {
    const hit = new HitDisplay(attacker ?? target, target, result);
    if (state.hit) hit.ShowEqualHits(state.hit, state.damage);
    else if (target instanceof ScenePlayer) hit.ShowSingleHit();
    else hit.ShowSplitHits();
  }
  if (state.back && attacker) FightUtil.CreateFightResultEffect(attacker, attacker, state.back, EnumResultType.BACK);
}

/** Returns the owner's companion of this type that is on the map, or null. */
function FindCompanion(owner: ScenePlayer, type: number): ScenePet | null {
  const gid = type === EnumResline.SHUTONG ? owner.sShutongGid : type === TYPE_PET ? owner.illusionPetGid : 0;
  return gid ? Mgr.sceneObj.FindObject<ScenePet>(gid) : null;
}

export function ShowCompanionResult(message: ResreslineAttackResultMessage): void {
  const { damage, fightResult, skillModel, resType } = message;
  const result = new FightResultInfo(new AttackResultInfo({ damage, fightResult, skillId: skillModel, skillLevel: 1 }));
  const owner = FindObject(message.ownerId.toGID()) as ScenePlayer | null;
  const target = FindObject(message.targetId.toGID());
  owner?.oCtrlAutoFight?.AddSkillCooldown(skillModel);
  const companion = owner && FindCompanion(owner, resType);
  if (!companion || !target) return;
  companion.ClearAttackLock();
  companion.TurnToObj(target);
  companion.SetStateShowAttack(1);
  if (owner !== Mgr.mainPlayer) return;
  const mirrorScale = Math.random() < 0.5 ? 1 : -1;
  const { ENUM_TYPE_HIT } = EffectUtil;
  RunLater(0, () => FightUtil.ShowBodySkillEffect(companion, companionEffectId, false, true));
  RunLater(300, () =>
    FightUtil.ShowSceneSkillEffect(
      target,
      companionEffectId,
      false,
      false,
      0,
      target,
      0,
      mirrorScale,
      1,
      ENUM_TYPE_HIT,
    ),
  );
  RunLater(500, () => FightUtil.CreateFightResultEffect(companion, target, result.damage, result.resultType));
}
