import { Long } from '../../src/engine/net/long.ts';
import { Position } from '../../src/engine/net/position.ts';
import { Q_global } from '../../src/game/data/bean/global.ts';
import { Q_npc } from '../../src/game/data/bean/npcs.ts';
import { ItemInfo } from '../../src/game/module/backpack/backpackMessages.ts';
import { MonsterInfo, NpcInfo, PlayerInfo } from '../../src/game/module/map/mapRecords.ts';
import { BasisAttriInfo, FightAttributeInfo, MyPlayerInfo } from '../../src/game/module/player/playerRecords.ts';
import { body, fightPower } from '../tables/balance.ts';
import { eventNpc } from '../tables/npcs.ts';
import { newId, nobody } from './ids.ts';
import type { MapLine } from './mapLine.ts';
import { middle } from './maps.ts';
import type { Monster } from './monster.ts';
import type { Player } from './player.ts';
import { attributesAt, maxHp, type Role } from './role.ts';

/** By the numbers of the client's attributes, base attributes and constants. */
const moveSpeed = 9;
const base = { hp: 1, level: 2, rage: 3 };
const bagCells = 18;

export const serverKey = 1;

const pair = <T extends { type: number; value: number }>(type: new () => T, id: number, value: number): T =>
  Object.assign(new type(), { type: id, value });

const powerOf = ({ level }: Role) => Math.round(fightPower(body(level)));

/** What a player's own client is told of him. */
export function myPlayerInfo(player: Player, role: Role): MyPlayerInfo {
  return Object.assign(new MyPlayerInfo(), {
    personId: player.id,
    name: role.name,
    mapModelId: role.map,
    x: role.x,
    y: role.y,
    dir: role.dir,
    exp: role.exp,
    attributeList: [...attributesAt(role.level).set(moveSpeed, player.speed)].map(([type, value]) =>
      pair(FightAttributeInfo, type, value),
    ),
    basisAttriInfos: [
      pair(BasisAttriInfo, base.hp, role.hp),
      pair(BasisAttriInfo, base.level, role.level),
      pair(BasisAttriInfo, base.rage, 0),
    ],
    job: role.job,
    fightpower: powerOf(role),
    cellnum: Q_global.Get(bagCells)?.q_int_value ?? 0,
    guildId: nobody,
    items: role.items.map(({ id, model, num, isBound }, i) =>
      Object.assign(new ItemInfo(), {
        itemId: new Long(id),
        itemModelId: model,
        num,
        isbind: isBound ? 1 : 0,
        gridId: i + 1,
      }),
    ),
    serverKey,
  });
}

/** What the others are told. */
export function playerInfo(player: Player, now: number): PlayerInfo {
  const role = player.role!;
  return Object.assign(new PlayerInfo(), {
    personId: player.id,
    name: role.name,
    level: role.level,
    ...player.at(now),
    hp: role.hp,
    maxHp: maxHp(role),
    serverKey,
    speed: player.speed,
    job: role.job,
    dir: role.dir,
    positions: player.walk.ahead(now).map(({ x, y }) => new Position(x, y)),
    team: nobody,
    guildid: nobody,
    fightpower: powerOf(role),
  });
}

export const monsterInfo = (monster: Monster, line: MapLine, now: number): MonsterInfo =>
  Object.assign(new MonsterInfo(), {
    monsterId: monster.id,
    monsterModelId: monster.row.q_id,
    monsterName: monster.row.q_name,
    level: monster.row.q_grade,
    mapId: line.map.q_map_id,
    ...monster.at(now),
    hp: monster.hp,
    maxHp: monster.maxHp,
    speed: monster.row.q_speed,
    dir: monster.dir,
    positions: monster.steps(now),
  });

const forEvents: readonly number[] = Object.values(eventNpc);

/** Those who always stand on a map; what is gathered grows in several places. */
export const npcsOf = (map: number): NpcInfo[] =>
  Q_npc.GetList()
    .filter((row) => row.q_map === map && row.q_isvisible === 1 && !forEvents.includes(row.q_id))
    .flatMap((row) => {
      const cells: [number, number][] = row.q_pos ? JSON.parse(row.q_pos) : [[row.q_x, row.q_y]];
      return cells.map(([x, y]) =>
        Object.assign(new NpcInfo(), {
          npcId: newId(),
          npcModelId: row.q_id,
          npcName: row.q_name,
          x: middle(x),
          y: middle(y),
          speed: row.q_speed,
          dir: row.q_direction,
        }),
      );
    });
