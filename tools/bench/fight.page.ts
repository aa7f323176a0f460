import { uid } from 'pixi.js';
import type { Long } from '#engine/net/long';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { Mgr } from '#game/main/mgr';
import { AttackResultInfo, ResAttackResultMessage, ResFightBroadcastMessage } from '#game/module/fight/fightMessages';
import { ResMonsterHpChangeMessage } from '#game/module/monster/monsterMessages';
import type { Message } from '#game/net/protocol';
import { events, frameEvents } from '#platform/events';
import { Frame, Frames } from './crowd.page';

/** Each strikes so often, in milliseconds; a blow reaches so many. */
const pause = { player: 900, monster: 1500 };
const reached = 3;
const ownReached = 12;
const arts = [
  [11, 12, 13, 14, 15, 10_021, 10_041],
  [21, 22, 23, 24, 25, 10_022, 10_042],
];
const claw = 9001;

const Tell = (message: Message) => Mgr.msgMgr.OnMessage(Frame(message), false);

function Blow(sourceId: Long, entityId: Long, skillId: number): void {
  const state = new AttackResultInfo({ sourceId, entityId, skillId, skillLevel: 1, damage: 1234 });
  Tell(new ResAttackResultMessage({ state }));
}

function Cast(player: ScenePlayer, prey: readonly SceneMonster[], skill: number): void {
  const personId = player.oSid!;
  Tell(new ResFightBroadcastMessage({ personId, fightType: skill, fightTarget: prey[0].oSid!, effects: 1 }));
  for (const one of prey) {
    Blow(personId, one.oSid!, skill);
    Tell(new ResMonsterHpChangeMessage({ monsterId: one.oSid!, currentHp: 50 + (skill % 40) }));
  }
}

/** One of them strikes again and again, and begins at a time of its own. */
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

function Everybody(): Fighter[] {
  const { aPlayerList: players, aMonsterList: monsters } = Mgr.sceneObj;
  const main = Mgr.mainPlayer!;
  const Prey = (from: number, count: number) => monsters.slice(from % (monsters.length - count)).slice(0, count);
  return [
    ...players.map((player, i) => {
      const skills = arts[(player.nJobId + 1) % 2];
      const most = player === main ? ownReached : reached;
      return new Fighter(pause.player, (round) => Cast(player, Prey(2 * i, most), skills[(i + round) % skills.length]));
    }),
    ...monsters.map((monster, i) => {
      // A quarter of them is after him who plays.
      const prey = i % 4 ? players[i % players.length] : main;
      return new Fighter(pause.monster, () => Blow(monster.oSid!, prey.oSid!, claw));
    }),
  ];
}

const fight = {
  begin(): void {
    for (const player of Mgr.sceneObj.aPlayerList) player.SetPartHide(true, true, true);
    const all = Everybody();
    events.on(frameEvents.beforeUpdate, () => {
      const now = performance.now();
      for (const one of all) one.live(now);
    });
  },

  /** Goes on for so many frames, and counts the nodes that were made meanwhile. */
  async go(frames: number): Promise<number> {
    const before = uid('renderable');
    await Frames(frames);
    return uid('renderable') - before - 1;
  },
};
export type Fight = typeof fight;
Object.assign(window, { fight });
