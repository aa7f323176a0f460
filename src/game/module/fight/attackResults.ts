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
import { Recoil } from './impact';
import { PrepareDeath } from './preparation';

const { TYPE_PET } = HuanhuaType;
/** This body throws coins when it is struck. */
const treasure = 23;
/** A message can't ask for more blows than can be seen. */
const mostBlows = 100;
const blowPause = 200;
const companionEffect = 5001;

/** Shares of the damage with the moments of their numbers, and the moments of the hits, in milliseconds. */
interface Series {
  numbers: readonly (readonly [share: number, at: number])[];
  hits: readonly number[];
}

const Even = (share: number, ...times: number[]): Series => ({ numbers: times.map((at) => [share, at]), hits: times });
const Shares = (...numbers: [share: number, at: number][]): Series => ({ numbers, hits: numbers.map(([, at]) => at) });

const byAttack: Readonly<Record<number, Series>> = {
  1: Even(0.2, 300, 600, 900, 1200),
  2: Shares([0.2, 200], [0.2, 300], [0.6, 700]),
  3: Shares([0.2, 300], [0.3, 500], [0.5, 1100]),
};
/** This one shows whole parts. */
const flurry = { attack: 4, times: [80, 160, 240, 320, 400, 480, 560], hits: [160, 320, 480] } as const;
const slow = Shares([0.3, 300], [0.3, 700], [0.4, 1200]);
const byPattern: Readonly<Record<number, Series>> = {
  3: {
    numbers: [
      [0.3, 200],
      [0.3, 300],
      [0.4, 500],
    ],
    hits: [500, 1000, 1500],
  },
  5: slow,
  10: slow,
};
const plain = Shares([0.2, 0], [0.2, 100], [0.6, 300]);

function Later(delay: number, func: () => void): void {
  TimeTaskMgr.AddTask(TimeTaskMgr.NORMAL_PRIORITY, func, null, null, delay, TimeTaskMgr.TYPE_SCENE);
}

/** One hit of one attacker on one target, as the numbers and effects need it. */
class Hit {
  constructor(
    readonly attacker: SceneFightObject,
    readonly target: SceneFightObject,
    readonly result: FightResultInfo,
  ) {}

  private Number(value: number, at: number): void {
    const { attacker, target, result } = this;
    Later(at, () => FightUtil.CreateFightResultEffect(attacker, target, value, result.resultType));
  }

  private Effect(at: number): void {
    const { attacker, target, result } = this;
    Later(at, () => {
      FightUtil.ShowAttackedEffect(attacker, target, result.skillm!, result.skillPublic);
      if (result.IsDoWound()) Recoil(attacker, target);
    });
  }

  /** Several blows of the same strength. */
  Blows(each: number, all: number): void {
    this.Number(each, 0);
    for (let i = 1; i < Math.min(all / each, mostBlows); i++) {
      this.Number(each, i * blowPause);
      this.Effect(i * blowPause);
    }
  }

  Once(): void {
    this.Number(this.result.damage, 0);
    this.Effect(0);
  }

  /** In the rhythm of the skill's motion. */
  Split(): void {
    const { damage, skillPublic } = this.result;
    if (!skillPublic) throw new Error('the skill of a hit has no row');
    const { q_attack_id: attack, q_use_effect: pattern } = skillPublic;
    if (attack === flurry.attack) {
      for (const at of flurry.times) {
        this.Number(Math.trunc(damage / flurry.times.length), at);
        if ((flurry.hits as readonly number[]).includes(at)) this.Effect(at);
      }
      return;
    }
    const { numbers, hits } = byAttack[attack] ?? byPattern[Number.parseInt(pattern ?? '', 10)] ?? plain;
    for (const [i, [share, at]] of numbers.entries()) {
      this.Number(damage * share, at);
      this.Effect(hits[i]);
    }
    for (const at of hits.slice(numbers.length)) this.Effect(at);
  }
}

const Find = (gid: number) => Mgr.sceneObj.FindObject<SceneFightObject>(gid);

/** Who is struck looks at it, and strikes back when he has nothing else to do. */
function AnswerBlow(attacker: SceneFightObject | null): void {
  const { nCurHp, nMaxHp } = Mgr.mainPlayer!;
  if (2 * nCurHp < nMaxHp) PrepareDeath();
  if (!attacker || attacker.IsDeadState()) return;
  // Whom he has only talked to, or looked at, doesn't keep him from looking up.
  const chosen = Mgr.sceneObj.FindObject(Mgr.map.nCurtargetgid);
  if (!chosen || chosen instanceof SceneNpc || Mgr.player.WhyNotStrike(chosen)) Mgr.map.SelTarget(attacker);
  if (attacker instanceof SceneMonster && !Mgr.mainPlayer!.isInFightState)
    Mgr.mainPlayer!.oCtrlAutoFight?.CounterAttack(attacker);
}

function Wound(target: SceneMonster, isByPlayer: boolean): void {
  if (isByPlayer)
    TimerUtil.SetTimeout(Mgr.gameSoundMgr, Mgr.gameSoundMgr.PlaySoundHit, ToolBase.RamdonRangeInt(100, 400));
  if (target.nJobId <= 0) target.SetStateShow(EnumActionType.WOUND);
}

export function ShowAttackResult(state: AttackResultInfo): void {
  // He may strike from out of sight.
  const attacker = Find(state.sourceId.toGID());
  const target = Find(state.entityId.toGID());
  if (!target) return;
  if (Number(target.nBodyResId) === treasure) Mgr.dropEffect.ShowGold(target, 10 + ToolBase.RamdonRangeInt(0, 5));
  const result = new FightResultInfo(state);
  const player = Mgr.mainPlayer;
  if (target === player) AnswerBlow(attacker);
  if (result.IsDoWound() && target instanceof SceneMonster) Wound(target, attacker === player);
  const isOwn = attacker === player || target === player || (attacker instanceof SceneMonster && attacker.IsMyShadow());
  if (attacker !== target && result.damage > 0 && isOwn) {
    const hit = new Hit(attacker ?? target, target, result);
    if (state.hit) hit.Blows(state.hit, state.damage);
    else if (target instanceof ScenePlayer) hit.Once();
    else hit.Split();
  }
  if (state.back && attacker) FightUtil.CreateFightResultEffect(attacker, attacker, state.back, EnumResultType.BACK);
}

/** Who of somebody's company strikes where all can see it. */
function Striker(owner: ScenePlayer, type: number): ScenePet | null {
  const gid = type === EnumResline.SHUTONG ? owner.sShutongGid : type === TYPE_PET ? owner.illusionPetGid : 0;
  return gid ? Mgr.sceneObj.FindObject<ScenePet>(gid) : null;
}

export function ShowCompanionResult(message: ResreslineAttackResultMessage): void {
  const { damage, fightResult, skillModel, resType } = message;
  const result = new FightResultInfo(new AttackResultInfo({ damage, fightResult, skillId: skillModel, skillLevel: 1 }));
  const owner = Find(message.ownerId.toGID()) as ScenePlayer | null;
  const target = Find(message.targetId.toGID());
  owner?.oCtrlAutoFight?.AddSkillCooldown(skillModel);
  const boy = owner && Striker(owner, resType);
  if (!boy || !target) return;
  boy.ClearAttackLock();
  boy.TurnToObj(target);
  boy.SetStateShowAttack(1);
  if (owner !== Mgr.mainPlayer) return;
  const side = Math.random() < 0.5 ? 1 : -1;
  const { ENUM_TYPE_HIT } = EffectUtil;
  Later(0, () => FightUtil.ShowBodySkillEffect(boy, companionEffect, false, true));
  Later(300, () =>
    FightUtil.ShowSceneSkillEffect(target, companionEffect, false, false, 0, target, 0, side, 1, ENUM_TYPE_HIT),
  );
  Later(500, () => FightUtil.CreateFightResultEffect(boy, target, result.damage, result.resultType));
}
