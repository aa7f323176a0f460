import { Q_scene_monter_zone, Q_zone } from '../../src/game/data/bean/zones.ts';
import { ReqZoneEnterToGameMessage } from '../../src/game/module/zone/zoneMessages.ts';
import type { MapLine } from '../server/mapLine.ts';
import { entranceOf, isOpen, middle } from '../server/maps.ts';
import { module } from '../server/module.ts';
import type { Player } from '../server/player.ts';
import type { World } from '../server/world.ts';
import { isCalledInto } from './tasks.ts';

/** The dust settles before he is back. */
const farewell = 3000;

interface Trial {
  zone: number;
  line: MapLine;
  waves: Q_scene_monter_zone[];
}

/** Spread about the middle of the wave's circle. */
function spawn({ line }: Trial, { q_monster, q_num, q_center_x, q_center_y, q_radius }: Q_scene_monter_zone): void {
  for (let i = 0; i < q_num; i++) {
    const angle = (i / q_num) * Math.PI * 2;
    const x = Math.round(q_center_x + (Math.cos(angle) * q_radius) / 2);
    const y = Math.round(q_center_y + (Math.sin(angle) * q_radius) / 2);
    line.spawn(q_monster, isOpen(line.grid, x, y) ? [x, y] : [q_center_x, q_center_y]);
  }
}

/** The dungeons into which the story itself leads its hero, alone. */
class Trials {
  private readonly all = new Map<Player, Trial>();

  constructor(private readonly world: World) {
    world.slain.add((monster) => {
      for (const [player, trial] of this.all) if (trial.line === monster.line) this.advance(player, trial);
    });
    world.arrived.add((player) => {
      const trial = this.all.get(player);
      if (trial?.line === player.line) this.advance(player, trial!);
      else this.close(player);
    });
    world.left.add((player) => {
      if (!this.close(player)) return;
      // He wakes up where he was before.
      world.travel(player, player.role!.before ?? player.role!);
      player.goal = null;
    });
  }

  enter(player: Player, zone: Q_zone): void {
    if (!player.line || !player.role!.hp || this.all.has(player)) return;
    const [map] = JSON.parse(zone.q_mapid!) as number[];
    const line = this.world.privateLine(map);
    const waves = Q_scene_monter_zone.GetList().filter((wave) => wave.q_zone === zone.q_id);
    this.all.set(player, { zone: zone.q_id, line, waves: waves.sort((a, b) => a.q_order - b.q_order) });
    const spot = zone.q_x ? { map, x: middle(zone.q_x), y: middle(zone.q_y) } : entranceOf(map);
    this.world.changeMap(player, spot, line);
  }

  private advance(player: Player, trial: Trial): void {
    if (trial.line.monsters.some(({ hp }) => hp > 0)) return;
    const wave = trial.waves.shift();
    if (wave) spawn(trial, wave);
    else this.win(player, trial);
  }

  private win(player: Player, trial: Trial): void {
    this.world.deeds.tell(player, 'zone', trial.zone, 1);
    this.world.after(player, farewell, () => {
      if (player.line === trial.line) this.world.changeMap(player, player.role!.before ?? player.role!);
    });
  }

  private close(player: Player): boolean {
    const trial = this.all.get(player);
    if (trial) this.world.closeLine(trial.line);
    return this.all.delete(player);
  }
}

export default module(({ answers, world }) => {
  const trials = new Trials(world);
  answers.to(ReqZoneEnterToGameMessage, (player, { zoneModelid }) => {
    const zone = Q_zone.Get(zoneModelid);
    if (zone && isCalledInto(player, zoneModelid)) trials.enter(player, zone);
  });
});
