import { ResRoundObjectsMessage } from '../../src/game/module/map/mapMessages.ts';
import { DropGoodsInfo, EffectInfo, NpcInfo, type PlayerInfo } from '../../src/game/module/map/mapRecords.ts';
import type { Message } from '../../src/game/net/protocol.ts';
import { cellSize } from '../content/places.ts';
import type { MapLine } from './mapLine.ts';
import { distance, type Point } from './maps.ts';
import { Monster } from './monster.ts';
import { frameOf } from './peer.ts';
import { Player } from './player.ts';
import { monsterInfo, playerInfo } from './records.ts';

/** What doesn't move: a drop, a mark on the ground, or an NPC. */
export interface StaticThing {
  readonly info: DropGoodsInfo | EffectInfo | NpcInfo;
}

/** Everything that can be seen on a map. */
export type Thing = Player | Monster | StaticThing;

/** A part of the map, in pixels. */
interface ViewArea {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

interface ThingSight {
  at: Point;
  /** From the whole map. */
  readonly isSeenEverywhere: boolean;
  readonly seenBy: Set<Player>;
}

/**
 * Things appear inside of the smaller areas and disappear outside of the larger ones, so that none flickers at an edge.
 */
interface View {
  readonly center: Point;
  readonly appearAreas: readonly ViewArea[];
  readonly disappearAreas: readonly ViewArea[];
}

/** The longest phone and the squarest tablet, as the client draws on them. */
const screenSizes = [
  { width: 1950, height: 750 },
  { width: 1334, height: 1000 },
];
/** Beyond a window's edges: half a mount reaches in from the sides, and a rider's head from below. */
const marginPx = { side: 240, above: 160, below: 350 };
/** How much larger the areas are outside of which things disappear. */
const disappearMarginPx = 200;
/** Shorter moves are ignored. */
const minMovePx = 80;
const ordinaryType = 1;

const positionOf = (thing: Thing, now: number): Point => ('info' in thing ? thing.info : thing.positionAt(now));

/** Players who see a flight begin also see it end; all others see the player after the landing. */
const isInAir = (thing: Thing, now: number): boolean => thing instanceof Player && thing.isInAir(now);

/** The left or upper edge of a window with the player in the middle, within the map. */
const windowStart = (at: number, length: number, whole: number) =>
  Math.min(Math.max(at - length / 2, 0), whole - length);

/** Called a million times a second in a crowd, so it is a plain loop. */
function isInAnyArea(areas: readonly ViewArea[], { x, y }: Point): boolean {
  for (let i = 0; i < areas.length; i++) {
    const area = areas[i];
    if (x > area.left && x < area.right && y > area.top && y < area.bottom) return true;
  }
  return false;
}

const groupByKind = (things: readonly Thing[]) => ({
  players: things.filter((one) => one instanceof Player),
  monsters: things.filter((one) => one instanceof Monster),
  goods: things.flatMap((one) => ('info' in one && one.info instanceof DropGoodsInfo ? one.info : [])),
  npcs: things.flatMap((one) => ('info' in one && one.info instanceof NpcInfo ? one.info : [])),
  effects: things.flatMap((one) => ('info' in one && one.info instanceof EffectInfo ? one.info : [])),
});

/** Who sees what on a map: players are told of what is around them, and of nothing else. */
export class Sight {
  private readonly thingSights = new Map<Thing, ThingSight>();
  private readonly views = new Map<Player, View>();
  /** What has changed for each viewer since the last message: true has appeared, false is gone. */
  private readonly unsentChanges = new Map<Player, Map<Thing, boolean>>();

  constructor(
    private readonly line: MapLine,
    /** On maps for a few players, everybody sees everything. */
    private readonly isEverythingSeen: boolean,
  ) {}

  isSeen(thing: Thing, by: Player): boolean {
    return this.thingSights.get(thing)?.seenBy.has(by) ?? false;
  }

  /** Sends to everybody else who sees it. */
  sendToViewers(thing: Thing, message: Message): void {
    const viewers = this.thingSights.get(thing)?.seenBy;
    if (!viewers?.size) return;
    const frame = frameOf(message);
    for (const viewer of viewers) viewer.mapPeer.sendFrame(frame);
  }

  /** Sends a player's whole record again to all who see the player, for changes without a message of their own. */
  resendPlayerInfo(player: Player): void {
    const { world } = this.line;
    this.sendToViewers(player, new ResRoundObjectsMessage({ player: [playerInfo(player, world.now)] }));
    for (const viewer of this.thingSights.get(player)?.seenBy ?? []) world.playerSighted.emit(viewer, player);
  }

  /** Adds a thing, and tells those who see it. */
  addThing(thing: Thing, message?: Message): void {
    const at = positionOf(thing, this.line.world.now);
    const sight = { at, isSeenEverywhere: this.isVisibleFromAnywhere(thing), seenBy: new Set<Player>() };
    this.thingSights.set(thing, sight);
    for (const [viewer, { appearAreas }] of this.views)
      if (viewer !== thing && (sight.isSeenEverywhere || isInAnyArea(appearAreas, at))) sight.seenBy.add(viewer);
    if (message) this.sendToViewers(thing, message);
    if (thing instanceof Player) for (const viewer of sight.seenBy) this.line.world.playerSighted.emit(viewer, thing);
  }

  /** Removes a thing. Without a message, clients have to remove it by themselves. */
  removeThing(thing: Thing, message?: Message): void {
    if (message) this.sendToViewers(thing, message);
    this.thingSights.delete(thing);
  }

  /** Tells a player for the first time what is around. Players without a client aren't told. */
  addViewer(viewer: Player, now: number): void {
    if (!viewer.peer.isOpen) return;
    if (!this.views.size) this.updatePositions(now);
    this.updateView(viewer, viewer.positionAt(now));
    this.sendChanges(now);
  }

  removeViewer(viewer: Player): void {
    this.views.delete(viewer);
    for (const { seenBy } of this.thingSights.values()) seenBy.delete(viewer);
  }

  /** Updates who sees what, and tells the changes. */
  update(now: number): void {
    if (!this.views.size) return;
    this.updatePositions(now);
    for (const [viewer, { center }] of this.views) {
      const at = viewer.positionAt(now);
      if (distance(at, center) >= minMovePx) this.updateView(viewer, at);
    }
    this.sendChanges(now);
  }

  /** Updates the places of everything that has moved. */
  private updatePositions(now: number): void {
    for (const [thing, sight] of this.thingSights) {
      if (sight.isSeenEverywhere || 'info' in thing || isInAir(thing, now)) continue;
      const at = thing.positionAt(now);
      if (distance(at, sight.at) < minMovePx) continue;
      sight.at = at;
      for (const [viewer, view] of this.views) this.updateSeen(viewer, view, thing, sight);
    }
  }

  /** NPCs, bosses and monsters that have come for a while are seen from the whole map. */
  private isVisibleFromAnywhere(thing: Thing): boolean {
    if (this.isEverythingSeen) return true;
    if (thing instanceof Monster) return thing.isTemporary || thing.row.q_monster_type !== ordinaryType;
    return 'info' in thing && thing.info instanceof NpcInfo;
  }

  private updateView(viewer: Player, center: Point): void {
    const view = {
      center,
      appearAreas: this.viewAreasAround(center, 0),
      disappearAreas: this.viewAreasAround(center, disappearMarginPx),
    };
    this.views.set(viewer, view);
    for (const [thing, sight] of this.thingSights) this.updateSeen(viewer, view, thing, sight);
  }

  private updateSeen(
    viewer: Player,
    { appearAreas, disappearAreas }: View,
    thing: Thing,
    { at, isSeenEverywhere, seenBy }: ThingSight,
  ): void {
    if (viewer === thing) return;
    const wasSeen = seenBy.has(viewer);
    const isSeen = isSeenEverywhere || isInAnyArea(wasSeen ? disappearAreas : appearAreas, at);
    if (isSeen === wasSeen) return;
    if (isSeen) seenBy.add(viewer);
    else seenBy.delete(viewer);
    this.recordChange(viewer, thing, isSeen);
  }

  /** What the player's window may show, whatever its size, and `extraPx` around it. */
  private viewAreasAround({ x, y }: Point, extraPx: number): ViewArea[] {
    const { grid } = this.line;
    return screenSizes.map(({ width, height }) => {
      const left = windowStart(x, width, grid.width * cellSize);
      const top = windowStart(y, height, grid.height * cellSize);
      return {
        left: left - marginPx.side - extraPx,
        right: left + width + marginPx.side + extraPx,
        top: top - marginPx.above - extraPx,
        bottom: top + height + marginPx.below + extraPx,
      };
    });
  }

  /** A thing that comes and goes between two messages is never mentioned. */
  private recordChange(viewer: Player, thing: Thing, hasAppeared: boolean): void {
    const changes = this.unsentChanges.get(viewer) ?? new Map<Thing, boolean>();
    this.unsentChanges.set(viewer, changes);
    if (changes.has(thing)) changes.delete(thing);
    else changes.set(thing, hasAppeared);
  }

  private sendChanges(now: number): void {
    if (!this.unsentChanges.size) return;
    const infos = new Map<Player, PlayerInfo>();
    const infoOf = (player: Player) => {
      const info = infos.get(player) ?? playerInfo(player, now);
      infos.set(player, info);
      return info;
    };
    for (const [viewer, changes] of this.unsentChanges) {
      if (!changes.size) continue;
      const appeared = groupByKind([...changes.keys()].filter((thing) => changes.get(thing)));
      const disappeared = groupByKind([...changes.keys()].filter((thing) => !changes.get(thing)));
      viewer.send(
        new ResRoundObjectsMessage({
          player: appeared.players.map(infoOf),
          playerIds: disappeared.players.map(({ id }) => id),
          monster: appeared.monsters.map((monster) => monsterInfo(monster, this.line, now)),
          monstersIds: disappeared.monsters.map(({ id }) => id),
          goods: appeared.goods,
          goodsIds: disappeared.goods.map(({ dropGoodsId }) => dropGoodsId),
          npcs: appeared.npcs,
          Effect: appeared.effects,
          effectid: disappeared.effects.map(({ effectId }) => effectId),
        }),
      );
      for (const player of appeared.players) this.line.world.playerSighted.emit(viewer, player);
    }
    this.unsentChanges.clear();
  }
}
