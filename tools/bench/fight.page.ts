import { uid } from 'pixi.js';
import type { Long } from '#engine/net/long';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { Mgr } from '#game/main/mgr';
import { AttackResultInfo, ResAttackResultMessage, ResFightBroadcastMessage } from '#game/module/fight/fightMessages';
import { ResMonsterHpChangeMessage } from '#game/module/monster/monsterMessages';
import type { Message } from '#game/net/protocol';
import { events, frameEvents } from '#platform/events';
import { frameOf, timeFrames } from './crowd.page';

/** Milliseconds between two attacks of the same figure. */
const attackPauseMs = { player: 900, monster: 1500 };
const maxTargets = 3;
const maxOwnTargets = 12;
const skillIds = [
  [11, 12, 13, 14, 15, 10_021, 10_041],
  [21, 22, 23, 24, 25, 10_022, 10_042],
];
const monsterSkillId = 9001;

const receive = (message: Message) => Mgr.msgMgr.OnMessage(frameOf(message), false);

function hit(sourceId: Long, entityId: Long, skillId: number): void {
  const state = new AttackResultInfo({ sourceId, entityId, skillId, skillLevel: 1, damage: 1234 });
  receive(new ResAttackResultMessage({ state }));
}

function castSkill(player: ScenePlayer, prey: readonly SceneMonster[], skill: number): void {
  const personId = player.oSid!;
  receive(new ResFightBroadcastMessage({ personId, fightType: skill, fightTarget: prey[0].oSid!, effects: 1 }));
  for (const one of prey) {
    hit(personId, one.oSid!, skill);
    receive(new ResMonsterHpChangeMessage({ monsterId: one.oSid!, currentHp: 50 + (skill % 40) }));
  }
}

/** A figure that attacks again and again, beginning at a random time. */
class Fighter {
  private next: number;

  constructor(
    private readonly pause: number,
    private readonly strike: (round: number) => void,
    private round = 0,
  ) {
    this.next = performance.now() + Math.random() * pause;
  }

  live(now: number): void {
    if (now < this.next) return;
    this.next = now + this.pause;
    this.strike(this.round++);
  }
}

function createFighters(): Fighter[] {
  const { aPlayerList: players, aMonsterList: monsters } = Mgr.sceneObj;
  const main = Mgr.mainPlayer!;
  const Prey = (from: number, count: number) => monsters.slice(from % (monsters.length - count)).slice(0, count);
  return [
    ...players.map((player, i) => {
      const skills = skillIds[(player.nJobId + 1) % 2];
      const most = player === main ? maxOwnTargets : maxTargets;
      return new Fighter(attackPauseMs.player, (round) =>
        castSkill(player, Prey(2 * i, most), skills[(i + round) % skills.length]),
      );
    }),
    ...monsters.map((monster, i) => {
      // A quarter of them attacks the local player.
      const prey = i % 4 ? players[i % players.length] : main;
      return new Fighter(attackPauseMs.monster, () => hit(monster.oSid!, prey.oSid!, monsterSkillId));
    }),
  ];
}

const fight = {
  begin(): void {
    for (const player of Mgr.sceneObj.aPlayerList) player.SetPartHide(true, true, true);
    const all = createFighters();
    events.on(frameEvents.beforeUpdate, () => {
      const now = performance.now();
      for (const one of all) one.live(now);
    });
  },

  /** Runs so many frames, and returns how many nodes were created. */
  async go(frames: number): Promise<number> {
    const before = uid('renderable');
    await timeFrames(frames);
    return uid('renderable') - before - 1;
  },
};
export type Fight = typeof fight;
Object.assign(window, { fight });
