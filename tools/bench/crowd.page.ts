import { AnimatedSprite, Container, Texture as PixiTexture, WebGLRenderer } from 'pixi.js';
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
import { Sprite } from '#platform/sprite';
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

function countVisibleSprites(node: Node): number {
  if (!node.visible) return 0;
  return node.children.reduce(
    (sum, child) => sum + countVisibleSprites(child),
    node instanceof Sprite && node.frame ? 1 : 0,
  );
}

/**
 * Returns a function that draws the next frame of PixiJS without the engine: animated sprites that move and are sorted
 * by depth.
 */
async function createPixiSprites(spriteCount: number): Promise<() => void> {
  const renderer = new WebGLRenderer();
  const canvas = document.createElement('canvas');
  // As few pixels as the game's canvas has.
  await renderer.init({ canvas, width: 1334, height: 750, resolution: 0.1 });
  const textures = Array.from({ length: 8 }, () => {
    const picture = document.createElement('canvas');
    picture.width = picture.height = 64;
    picture.getContext('2d')!.fillRect(0, 0, 64, 64);
    return PixiTexture.from(picture, true);
  });
  const sprites = Array.from({ length: spriteCount }, () => new AnimatedSprite({ textures, autoUpdate: false }));
  const stage = new Container({ children: sprites, sortableChildren: true });
  for (const sprite of sprites) sprite.play();
  let frame = 0;
  return () => {
    sprites.forEach((sprite, i) => {
      sprite.update({ deltaTime: 0.2 } as never);
      sprite.position.set((i * 31 + frame * 3) % 1334, (i * 17 + frame * 3) % 750);
      sprite.zIndex = Math.floor(sprite.y / 50);
    });
    renderer.render(stage);
    frame++;
  };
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

  /**
   * Returns the script times of the game's frames, and of PixiJS with as many sprites. Both take turns, and their
   * frames follow each other without a pause: after each pause, the processor is slow for a varying time. The game's
   * clock is ahead of the browser's afterwards, so that nothing else can be measured on this page.
   */
  async compareWithPixi(): Promise<{ ownTimes: number[]; pixiTimes: number[]; spriteCount: number }> {
    const turnCount = 500;
    const framesPerTurn = 10;
    // PixiJS is slow in the first 70 frames.
    const warmUpTurns = 20;
    const spriteCount = countVisibleSprites(Mgr.sceneLayer.oSceneRoot);
    const drawPixiFrame = await createPixiSprites(spriteCount);
    const requestFrame = window.requestAnimationFrame;
    let runGameFrame: FrameRequestCallback = () => {};
    window.requestAnimationFrame = (callback) => {
      runGameFrame = callback;
      return 0;
    };
    await new Promise(requestFrame);
    let gameTime = performance.now();
    const timeTurn = (runFrame: () => void) => {
      const start = performance.now();
      for (let i = 0; i < framesPerTurn; i++) runFrame();
      return (performance.now() - start) / framesPerTurn;
    };
    const ownTimes: number[] = [];
    const pixiTimes: number[] = [];
    for (let turn = 0; turn < warmUpTurns + turnCount; turn++) {
      ownTimes.push(timeTurn(() => runGameFrame((gameTime += 1000 / 60))));
      pixiTimes.push(timeTurn(drawPixiFrame));
      // Lets the browser draw.
      await new Promise(requestFrame);
    }
    return { ownTimes: ownTimes.slice(warmUpTurns), pixiTimes: pixiTimes.slice(warmUpTurns), spriteCount };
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
