import type { Long } from '#engine/net/long';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { Mgr } from '#game/main/mgr';
import { AttackResultInfo, ResAttackResultMessage, ResFightBroadcastMessage } from '#game/module/fight/fightMessages';
import { ResMonsterHpChangeMessage } from '#game/module/monster/monsterMessages';
import type { Message } from '#game/net/protocol';
import { events, frameEvents } from '#platform/events';
import { encodeMessage, timeFrames } from './crowd.page';

/** Milliseconds between two attacks of the same figure. */
const attackIntervalMs = { player: 900, monster: 1500 };
const maxTargets = 3;
const maxLocalPlayerTargets = 12;
const skillIds = [
  [11, 12, 13, 14, 15, 10_021, 10_041],
  [21, 22, 23, 24, 25, 10_022, 10_042],
];
const monsterSkillId = 9001;

const receiveMessage = (message: Message) => Mgr.msgMgr.OnMessage(encodeMessage(message), false);

function showHit(sourceId: Long, entityId: Long, skillId: number): void {
  const state = new AttackResultInfo({ sourceId, entityId, skillId, skillLevel: 1, damage: 1234 });
  receiveMessage(new ResAttackResultMessage({ state }));
}

function castSkill(player: ScenePlayer, targets: readonly SceneMonster[], skill: number): void {
  const personId = player.oSid!;
  receiveMessage(
    new ResFightBroadcastMessage({ personId, fightType: skill, fightTarget: targets[0].oSid!, effects: 1 }),
  );
  for (const one of targets) {
    showHit(personId, one.oSid!, skill);
    receiveMessage(new ResMonsterHpChangeMessage({ monsterId: one.oSid!, currentHp: 50 + (skill % 40) }));
  }
}

/** Makes one figure attack at a fixed interval, beginning at a random time. */
class Attacker {
  private nextAttackTime: number;

  constructor(
    private readonly intervalMs: number,
    private readonly attack: (attackIndex: number) => void,
    private attackCount = 0,
  ) {
    this.nextAttackTime = performance.now() + Math.random() * intervalMs;
  }

  attackIfDue(now: number): void {
    if (now < this.nextAttackTime) return;
    this.nextAttackTime = now + this.intervalMs;
    this.attack(this.attackCount++);
  }
}

function createAttackers(): Attacker[] {
  const { aPlayerList: players, aMonsterList: monsters } = Mgr.sceneObj;
  const localPlayer = Mgr.mainPlayer!;
  const chooseTargets = (from: number, count: number) =>
    monsters.slice(from % (monsters.length - count)).slice(0, count);
  return [
    ...players.map((player, i) => {
      const skills = skillIds[(player.nJobId + 1) % 2];
      const targetCount = player === localPlayer ? maxLocalPlayerTargets : maxTargets;
      return new Attacker(attackIntervalMs.player, (round) =>
        castSkill(player, chooseTargets(2 * i, targetCount), skills[(i + round) % skills.length]),
      );
    }),
    ...monsters.map((monster, i) => {
      // Every fourth monster attacks the local player.
      const target = i % 4 ? players[i % players.length] : localPlayer;
      return new Attacker(attackIntervalMs.monster, () => showHit(monster.oSid!, target.oSid!, monsterSkillId));
    }),
  ];
}

const fight = {
  startFight(): void {
    for (const player of Mgr.sceneObj.aPlayerList) player.SetPartHide(true, true, true);
    const attackers = createAttackers();
    events.on(frameEvents.beforeUpdate, () => {
      const now = performance.now();
      for (const one of attackers) one.attackIfDue(now);
    });
  },

  async runFrames(frameCount: number): Promise<void> {
    await timeFrames(frameCount);
  },
};
export type Fight = typeof fight;
Object.assign(window, { fight });
