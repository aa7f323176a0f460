import { LoadMgr } from '#engine/loader/loadMgr';
import { BinStream } from '#engine/net/binStream';
import { Long } from '#engine/net/long';
import { Position } from '#engine/net/position';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { SceneActiveObject } from '#game/base/scene/obj/sceneActiveObject';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { ResArmorChangeShowClientMessage } from '#game/module/armor/armorMessages';
import { ResChangeDisguiseToClientMessage } from '#game/module/disguise/disguiseMessages';
import { ResRoundObjectsMessage } from '#game/module/map/mapMessages';
import { MonsterInfo, NpcInfo, PlayerInfo } from '#game/module/map/mapRecords';
import { ResReslineIllusionToClientMessage } from '#game/module/resline/reslineMessages';
import type { Message } from '#game/net/protocol';
import { actions } from '#platform/actionRunner';
import { director } from '#platform/director';
import { events, frameEvents } from '#platform/events';
import type { Node } from '#platform/node';
import { Texture } from '#platform/texture';
import { updates } from '#platform/updates';
import { patch } from '../../test/patch.ts';
import '../../test/play.page';

const halfAreaWidthPx = 600;
const halfAreaHeightPx = 320;
const noId = new Long(0);

/** Returns a random place in the window, in map pixels. */
function randomPosition(): Position {
  const { x, y } = Mgr.mainPlayer!;
  return new Position(
    Math.round(x + (Math.random() * 2 - 1) * halfAreaWidthPx),
    Math.round(-y + (Math.random() * 2 - 1) * halfAreaHeightPx),
  );
}

let lastId = 0x700000;
const createFigures = <T>(
  count: number,
  createFigure: (i: number, position: { x: number; y: number }, id: Long) => T,
): T[] =>
  Array.from({ length: count }, (_, i) => {
    const { x, y } = randomPosition();
    return createFigure(i, { x, y }, new Long(++lastId));
  });

/** Returns the bytes of a message as the server sends it. */
export function encodeMessage(message: Message): Uint8Array {
  const stream = new BinStream();
  stream.WriteInt(0);
  stream.WriteInt(message.getId());
  message.writing(stream);
  const length = stream.length();
  stream._pos = 0;
  stream.WriteInt(length - 4);
  return stream.Bytes().slice(0, length);
}

function createCrowdMessage(players: number, monsters: number, npcs: number): ResRoundObjectsMessage {
  return patch(new ResRoundObjectsMessage(), {
    player: createFigures(players, (i, position, personId) =>
      patch(new PlayerInfo(), {
        personId,
        name: `江湖客${i}`,
        level: 30,
        ...position,
        hp: 800,
        maxHp: 1000,
        speed: 230,
        job: 1 + (i % 2),
        team: noId,
        guildid: noId,
        positions: [randomPosition()],
      }),
    ),
    monster: createFigures(monsters, (i, position, monsterId) =>
      patch(new MonsterInfo(), {
        monsterId,
        monsterModelId: 1001 + (i % 2),
        level: 10,
        ...position,
        hp: 80,
        maxHp: 100,
        speed: 200,
      }),
    ),
    npcs: createFigures(npcs, (i, position, npcId) =>
      patch(new NpcInfo(), { npcId, npcModelId: 1101 + (i % 5), ...position, speed: 200 }),
    ),
  });
}

const waitForNextFrame = () =>
  new Promise<void>((done) => {
    const stop = events.on(frameEvents.afterDraw, () => {
      stop();
      done();
    });
  });

/** Returns the script time of each of the next frames, in milliseconds. */
export async function timeFrames(count: number): Promise<number[]> {
  const times: number[] = [];
  let frameStart = 0;
  const unsubscribers = [
    events.on(frameEvents.beforeUpdate, () => {
      frameStart = performance.now();
    }),
    events.on(frameEvents.afterDraw, () => {
      if (frameStart) times.push(performance.now() - frameStart);
    }),
  ];
  while (times.length < count) await waitForNextFrame();
  for (const stop of unsubscribers) stop();
  return times;
}

const visibleFigures = (): readonly SceneActiveObject[] => [
  ...Mgr.sceneObj.aPlayerList,
  ...Mgr.sceneObj.aMonsterList,
  ...Mgr.sceneObj.aNpcList,
];

/** Gives each figure that stands still a new path of three points. */
function moveIdleFigures(): void {
  for (const one of visibleFigures())
    if (!one.IsMoving()) one.SetRunWay([randomPosition(), randomPosition(), randomPosition()]);
}

const crowd = {
  /**
   * Replaces all figures by new ones from a single message. Returns the milliseconds of the slowest frame until they
   * are visible.
   */
  async showCrowd(players: number, monsters: number, npcs: number): Promise<number> {
    Mgr.sceneObj.RemoveAllRoundObject();
    const bytes = encodeMessage(createCrowdMessage(players, monsters, npcs));
    await timeFrames(5);
    const frames = timeFrames(20);
    const stop = events.on(frameEvents.beforeUpdate, () => {
      stop();
      Mgr.msgMgr.OnMessage(bytes, false);
    });
    const slowestFrameMs = Math.max(...(await frames));
    const count = visibleFigures().length;
    if (count < players + monsters + npcs) throw new Error(`only ${count} figures have appeared`);
    return slowestFrameMs;
  },

  /** Lets all figures run from now on, with all their companions. */
  startRunning(): void {
    for (const player of Mgr.sceneObj.aPlayerList) {
      player.SetPartHide(true, true, true);
      // Keeps all companions visible: settings and the limit for crowds would hide most of them.
      player.SetPartHide = () => {};
    }
    // Runs before each frame, as the server's messages are handled then.
    events.on(frameEvents.beforeUpdate, moveIdleFigures);
  },

  /** Returns the script times of frames at the browser's pace. */
  async timeRunning(): Promise<number[]> {
    await timeFrames(60);
    return timeFrames(120);
  },

  /** Changes the mount, wings or disguise of every player within a second. Returns the script time of each frame. */
  async timeLookChanges(): Promise<number[]> {
    const players = Mgr.sceneObj.aPlayerList.filter((player) => player !== (Mgr.mainPlayer as object));
    const changeLook = (i: number) => {
      const playerId = players[i % players.length].oSid!;
      const lookId = 1 + (i % 4);
      if (i % 3 === 0)
        Mgr.disguise.RecvResChangeDisguiseToClientMessage(
          new ResChangeDisguiseToClientMessage({ playerId, disguiseId: lookId }),
        );
      else if (i % 3 === 1)
        Mgr.armor.RecvResArmorChangeShowClientMessage(
          new ResArmorChangeShowClientMessage({ playerId, showModelId: lookId }),
        );
      else
        Mgr.resline.RecvResReslineIllusionToClientMessage(
          new ResReslineIllusionToClientMessage({ playerId, reslineType: EnumResline.HORSE, reslineModelid: lookId }),
        );
    };
    let changedCount = 0;
    const startMs = performance.now();
    const stop = events.on(frameEvents.beforeUpdate, () => {
      const dueCount = Math.min(players.length, ((performance.now() - startMs) / 1000) * players.length);
      for (; changedCount < dueCount; changedCount++) changeLook(changedCount);
    });
    const times: number[] = [];
    while (changedCount < players.length) times.push(...(await timeFrames(1)));
    stop();
    return times;
  },

  /** Waits until nothing has been loading for 30 frames. */
  async waitUntilLoaded(): Promise<void> {
    for (let quietFrames = 0; quietFrames < 30; quietFrames = LoadMgr._loadingList.length ? 0 : quietFrames + 1)
      await waitForNextFrame();
  },

  /** Counts the objects that could leak with each map change, by kind. */
  countObjects(): Record<string, number> {
    const counts: Record<string, number> = {
      textures: Texture.count,
      timers: TimerUtil._lengthOfListener,
      actions: actions.size,
      updates: updates.size,
    };
    for (const [name, count] of Object.entries(events.counts)) counts[`listeners of ${name}`] = count;
    const visit = (node: Node) => {
      const name = `nodes of ${node.constructor.name}`;
      counts[name] = (counts[name] ?? 0) + 1;
      node.children.forEach(visit);
    };
    visit(director.scene!);
    return counts;
  },
};
export type Crowd = typeof crowd;
Object.assign(window, { crowd });
