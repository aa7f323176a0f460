import type { Long } from '../../src/engine/net/long.ts';
import { Q_boss_world } from '../../src/game/data/bean/battles.ts';
import { type Q_map, Q_map_transfer } from '../../src/game/data/bean/maps.ts';
import { Q_npc, Q_scene_monster_area } from '../../src/game/data/bean/npcs.ts';
import {
  ResRoundEffectDisappearMessage,
  ResRoundEffectMessage,
  ResRoundMonsterDisappearMessage,
  ResRoundMonsterMessage,
  ResRoundNpcDisappearMessage,
  ResRoundNpcMessage,
  ResRoundPlayerDisappearMessage,
  ResRoundPlayerMessage,
} from '../../src/game/module/map/mapMessages.ts';
import { type EffectInfo, NpcInfo } from '../../src/game/module/map/mapRecords.ts';
import {
  ResMonsterHpChangeMessage,
  ResMonsterHpRateChangeMessage,
  ResMonsterReviveMessage,
} from '../../src/game/module/monster/monsterMessages.ts';
import type { Message } from '../../src/game/net/protocol.ts';
import type { MapGrid } from '../content/places.ts';
import { hasJustAttacked } from './combat.ts';
import { Drops } from './drops.ts';
import type { Cell } from './flowField.ts';
import { newId } from './ids.ts';
import { cellCenter, cellOf, gridOf, type Point } from './maps.ts';
import { createAreaMonsters, Monster } from './monster.ts';
import { MonsterAi } from './monsterAi.ts';
import { frameOf } from './peer.ts';
import type { Player } from './player.ts';
import { monsterInfo, npcsOf, playerInfo } from './records.ts';
import type { Role } from './role.ts';
import { Sight, type StaticThing } from './sight.ts';
import type { World } from './world.ts';

/** One copy of a map (分线), with everybody on it. */
export class MapLine {
  readonly players = new Set<Player>();
  readonly monsters: Monster[];
  readonly drops = new Drops(this);
  readonly grid: MapGrid;
  readonly npcs: NpcInfo[];
  private readonly transfers: Q_map_transfer[];
  private readonly exits: Q_map_transfer[];
  readonly sight: Sight;
  private readonly monsterAi = new MonsterAi(this);
  private readonly addedNpcs = new Map<NpcInfo, StaticThing>();

  constructor(
    readonly world: World,
    readonly map: Q_map,
    readonly copyNumber: number,
    /** False for a copy that is made for one fight: it has no NPCs and monsters of its own. */
    readonly isPopulated = true,
  ) {
    const id = map.q_map_id;
    this.grid = gridOf(id);
    this.npcs = isPopulated ? npcsOf(id) : [];
    this.transfers = Q_map_transfer.GetList().filter((row) => row.q_tran_from_map === id);
    this.exits = this.transfers.filter(({ q_tran_type }) => q_tran_type !== jumpPointType);
    this.monsters = isPopulated
      ? Q_scene_monster_area.GetList()
          .filter((area) => area.q_mapid === id)
          .flatMap((area) => createAreaMonsters(area, this.grid, world.now))
      : [];
    for (const { q_boss_id, q_appear_map, q_appear_x: x, q_appear_y: y } of isPopulated ? Q_boss_world.GetList() : [])
      if (q_appear_map === id) this.monsters.push(new Monster(q_boss_id, this.grid, [x, y], world.now));
    for (const monster of this.monsters) monster.line = this;
    this.sight = new Sight(this, !isPopulated || map.q_map_zones !== 0);
    for (const monster of this.monsters) this.sight.addThing(monster);
    for (const info of this.npcs) this.sight.addThing({ info });
  }

  get hasRoom(): boolean {
    return this.players.size < (this.map.q_poll_num || Number.POSITIVE_INFINITY);
  }

  /** Sends to all players here, wherever they stand. What only those around see goes through `player.broadcast`. */
  send(message: Message): void {
    if (!this.players.size) return;
    const frame = frameOf(message);
    for (const player of this.players) player.mapPeer.sendFrame(frame);
  }

  /** Puts a mark on the ground; calling the result takes it away. */
  addGroundMark(info: EffectInfo): () => void {
    const mark = { info };
    this.sight.addThing(mark, new ResRoundEffectMessage({ Effect: info }));
    return () => this.sight.removeThing(mark, new ResRoundEffectDisappearMessage({ effectid: [info.effectId] }));
  }

  /** Adds an NPC, or something to gather, until `removeNpc`. */
  addNpc(model: number, [x, y]: Cell): NpcInfo {
    const { q_name: npcName, q_direction: dir } = Q_npc.Get(model)!;
    const npc = new NpcInfo({ npcId: newId(), npcModelId: model, npcName, x: cellCenter(x), y: cellCenter(y), dir });
    const thing = { info: npc };
    this.npcs.push(npc);
    this.addedNpcs.set(npc, thing);
    this.sight.addThing(thing, new ResRoundNpcMessage({ npc }));
    return npc;
  }

  removeNpc(npc: NpcInfo): void {
    const thing = this.addedNpcs.get(npc);
    if (!thing) return;
    this.addedNpcs.delete(npc);
    this.npcs.splice(this.npcs.indexOf(npc), 1);
    this.sight.removeThing(thing, new ResRoundNpcDisappearMessage({ npcids: [npc.npcId] }));
  }

  enter(player: Player, now: number): void {
    this.respawnDue(now);
    this.players.add(player);
    this.sight.addViewer(player, now);
    this.sight.addThing(player, new ResRoundPlayerMessage({ player: playerInfo(player, now) }));
  }

  leave(player: Player): void {
    if (!this.players.delete(player)) return;
    this.sight.removeViewer(player);
    this.sight.removeThing(player, new ResRoundPlayerDisappearMessage({ playerIds: [player.id] }));
    // Nothing moves on maps without players, so monsters give up now.
    if (!this.players.size) this.monsterAi.update(this.world.now);
  }

  /** The exit that a point lies in. */
  exitAt({ x, y }: Point): Q_map_transfer | undefined {
    const cell = { x: cellOf(x), y: cellOf(y) };
    return this.exits.find(
      ({ q_tran_from_x, q_tran_from_y, q_tran_from_range }) =>
        Math.max(Math.abs(q_tran_from_x - cell.x), Math.abs(q_tran_from_y - cell.y)) <= q_tran_from_range,
    );
  }

  findJumpPoint(id: number): Q_map_transfer | undefined {
    return this.transfers.find((one) => one.q_tran_id === id && one.q_tran_type === jumpPointType);
  }

  findMonster(id: Long): Monster | undefined {
    return this.monsters.find((one) => one.id.Equal(id));
  }

  findPlayer(id: Long): Player | undefined {
    for (const player of this.players) if (player.id.Equal(id)) return player;
    return undefined;
  }

  findFighter(id: Long): Monster | Player | undefined {
    return this.findMonster(id) ?? this.findPlayer(id);
  }

  /** Adds a monster that doesn't respawn. With a `victim`, it leaves all other players alone. */
  spawnMonster(model: number, cell: Cell, victim: Role | null = null): Monster {
    const { now } = this.world;
    const monster = new Monster(model, this.grid, cell, now);
    monster.isTemporary = true;
    monster.line = this;
    monster.victim = victim;
    if (victim) monster.ignoresPlayer = ({ role }) => role !== victim;
    this.monsters.push(monster);
    this.sight.addThing(monster, new ResRoundMonsterMessage({ monster: monsterInfo(monster, this, now) }));
    return monster;
  }

  /** Sets a monster's life. The client has to hear of a lost or regained life bar first. */
  setMonsterHp(monster: Monster, hp: number): void {
    const { id: monsterId, barsLeft: before } = monster;
    monster.hp = Math.max(0, Math.min(monster.maxHp, hp));
    const currentHpRate = monster.barsLeft;
    if (currentHpRate !== before) monster.broadcast(new ResMonsterHpRateChangeMessage({ monsterId, currentHpRate }));
    monster.broadcast(new ResMonsterHpChangeMessage({ monsterId, currentHp: monster.hpInBar }));
  }

  isDangerousCell(cell: Cell): boolean {
    return this.monsterAi.isDangerousCell(cell);
  }

  isAttackable(player: Player): boolean {
    return this.monsterAi.isAttackable(player);
  }

  startChase(monster: Monster, player: Player): void {
    this.monsterAi.startChase(monster, player);
  }

  /** Removes a dead monster and sets when it respawns. Clients remove the body by themselves. */
  removeDeadMonster(monster: Monster): void {
    this.sight.removeThing(monster);
    monster.lastKillers = new Set(monster.damageByRole.keys());
    monster.forgetFight();
    if (monster.isTemporary) this.monsters.splice(this.monsters.indexOf(monster), 1);
    else monster.respawnsAt = this.world.now + (monster.row.q_revive_time * 1000) / this.attackersNear(monster);
  }

  /** The players near a monster's home. */
  playersNear({ home: [x, y] }: Monster): Player[] {
    const isNear = (at: Point) => Math.hypot(cellOf(at.x) - x, cellOf(at.y) - y) < nearHomeCells;
    return [...this.players].filter((one) => isNear(one.positionAt(this.world.now)));
  }

  /** Ordinary monsters respawn faster by the number of players who attack there. */
  private attackersNear(monster: Monster): number {
    if (monster.row.q_monster_type !== ordinaryType) return 1;
    return Math.max(1, this.playersNear(monster).filter((one) => hasJustAttacked(one, this.world.now)).length);
  }

  /** An elite respawns up to three minutes later, as long as only players who have just killed it are near. */
  private isRespawnDelayed(monster: Monster, now: number): boolean {
    const { row, lastKillers, respawnsAt } = monster;
    if (row.q_monster_type !== eliteType || now > respawnsAt + maxRespawnDelayMs) return false;
    const near = this.playersNear(monster).filter(({ isHelping }) => !isHelping);
    return near.length > 0 && near.every(({ role }) => lastKillers.has(role!));
  }

  /** Removes a monster that hasn't been killed. */
  removeMonster(monster: Monster): void {
    this.sight.removeThing(monster, new ResRoundMonsterDisappearMessage({ monstersIds: [monster.id] }));
    this.monsters.splice(this.monsters.indexOf(monster), 1);
    monster.line = null;
  }

  /** Removes all monsters. */
  removeAllMonsters(): void {
    for (const monster of [...this.monsters]) this.removeMonster(monster);
  }

  private respawnDue(now: number): void {
    for (const monster of this.monsters)
      if (!monster.hp && monster.respawnsAt <= now && !this.isRespawnDelayed(monster, now)) {
        monster.revive(now);
        this.sight.addThing(monster, new ResMonsterReviveMessage({ monster: monsterInfo(monster, this, now) }));
      }
  }

  update(now: number): void {
    this.respawnDue(now);
    this.monsterAi.update(now);
    this.drops.removeOldDrops(this.world.date);
    this.sight.update(now);
  }
}

/** `Q_map_transfer.q_tran_type` */
const jumpPointType = 1;
// `Q_monster.q_monster_type`
const ordinaryType = 1;
const eliteType = 2;
const maxRespawnDelayMs = 180_000;
/** How many cells around its home are near a monster. */
const nearHomeCells = 14;
