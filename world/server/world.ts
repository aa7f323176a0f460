import { Q_map } from '../../src/game/data/bean/maps.ts';
import { ResChangeMapMessage } from '../../src/game/module/map/mapMessages.ts';
import { mapList } from '../content/places.ts';
import { openTables } from '../tables/build.ts';
import { Accounts } from './accounts.ts';
import { MapLine } from './mapLine.ts';
import { gridOf, middle, nearestOpen } from './maps.ts';
import { mostLead, type Player } from './player.ts';
import type { Spot } from './role.ts';
import { Walk } from './walk.ts';

const beat = 100;
const savedEvery = 60_000;

/** Everything that goes on: who is here, and the maps on which they are. */
export class World {
  readonly accounts: Accounts;
  readonly players = new Map<string, Player>();
  private readonly maps = new Map<number, MapLine[]>();
  /** Grounds to be laid out while nobody is here: meanwhile the world stands still. */
  private readonly grounds = Object.values(mapList).map(({ id }) => id as number);
  private readonly timers: NodeJS.Timeout[];

  /** Without a folder nothing outlives the server. */
  constructor(folder: string | null) {
    openTables();
    this.accounts = new Accounts(folder);
    this.timers = [
      setInterval(() => this.live(), beat).unref(),
      setInterval(() => this.players.size && this.save(), savedEvery).unref(),
    ];
  }

  /** In milliseconds; unlike the clock on the wall it never falls back. */
  get now(): number {
    return performance.now();
  }

  /** Everybody goes home before the lines are cut. */
  close(): void {
    for (const player of this.players.values()) this.leave(player);
    for (const timer of this.timers) clearInterval(timer);
  }

  /** The copies of a map; none for a number that is no map's. */
  linesOf(map: number): MapLine[] {
    const known = this.maps.get(map);
    if (known) return known;
    const row = Q_map.Get(map);
    if (!row) return [];
    const count = Math.max(1, row.q_map_lines);
    const lines = Array.from({ length: count }, (_, i) => new MapLine(row, i + 1, this.now));
    this.maps.set(map, lines);
    return lines;
  }

  /** People gather on the first copies, until those are full. */
  private lineFor(map: number): MapLine {
    const lines = this.linesOf(map);
    const isRoomy = ({ players, map: row }: MapLine) => players.size < (row.q_poll_num || Number.POSITIVE_INFINITY);
    return lines.find(isRoomy) ?? lines.reduce((a, b) => (b.players.size < a.players.size ? b : a));
  }

  /** Sends a player somewhere; he arrives when his client has loaded the map. */
  travel(player: Player, { map, x, y }: Spot, line = this.lineFor(map)): void {
    const role = player.role!;
    this.leaveMap(player);
    // From a dungeon one returns to where one was before all dungeons.
    if (map !== role.map && !Q_map.Get(role.map)?.q_map_zones) role.before = { map: role.map, x: role.x, y: role.y };
    const spot = { map, ...nearestOpen(gridOf(map), { x, y }) };
    Object.assign(role, spot);
    player.goal = { line, spot };
  }

  changeMap(player: Player, spot: Spot, line?: MapLine): void {
    this.travel(player, spot, line);
    player.send(Object.assign(new ResChangeMapMessage(), { mapId: spot.map }));
  }

  leaveMap(player: Player): void {
    if (!player.line) return;
    Object.assign(player.role!, player.at(this.now));
    player.line.leave(player);
    player.line = null;
  }

  /** His line is gone, or another has taken his place. */
  leave(player: Player): void {
    // His client may still tell that it has loaded the map on which another has taken his place.
    player.goal = null;
    const name = player.account?.name;
    if (name === undefined || this.players.get(name) !== player) return;
    this.leaveMap(player);
    this.players.delete(name);
    this.accounts.save();
  }

  private save(): void {
    for (const player of this.players.values()) if (player.line) Object.assign(player.role!, player.at(this.now));
    this.accounts.save();
  }

  private live(): void {
    if (!this.players.size) {
      const ground = this.grounds.shift();
      if (ground) gridOf(ground);
      return;
    }
    const { now } = this;
    for (const lines of this.maps.values()) for (const line of lines) line.live(now);
    for (const player of this.players.values()) this.follow(player, now);
  }

  /** Who walks into a transfer is taken through it. */
  private follow(player: Player, now: number): void {
    if (!player.line) return;
    const transfer = player.line.transferAt(player.walk.at(now));
    const hasEntered = !!transfer && !player.isAtTransfer;
    player.isAtTransfer = !!transfer;
    if (!hasEntered) return;
    const { q_tran_to_map: map, q_tran_to_x: x, q_tran_to_y: y } = transfer;
    this.changeMap(player, { map, x: middle(x), y: middle(y) });
  }

  /** Puts a player on the map that his client has loaded. */
  arrive(player: Player): void {
    const { line, spot } = player.goal!;
    player.goal = null;
    player.line = line;
    player.walk = Walk.standing(spot, this.now);
    player.lead = mostLead;
    player.isAtTransfer = !!line.transferAt(spot);
  }
}
