import { Long } from '../../src/engine/net/long.ts';
import { Position } from '../../src/engine/net/position.ts';
import { Q_npc } from '../../src/game/data/bean/npcs.ts';
import { MonsterInfo, NpcInfo, PlayerInfo } from '../../src/game/module/map/mapRecords.ts';
import {
  BasisAttriInfo,
  FightAttributeInfo,
  MyPlayerInfo,
  PlayerBriefInfo,
} from '../../src/game/module/player/playerRecords.ts';
import { directPowerKey } from '../../src/game/utils/power.ts';
import { attributeIds } from '../tables/cells.ts';
import { eventNpcIds } from '../tables/npcs.ts';
import { attributeOf, attributesOf, maxHpOf, roleCombatPower } from './attributes.ts';
import { buffInfo, buffsOf } from './buffs.ts';
import { basicAttribute } from './experience.ts';
import { currencyInfo, goodsOf, itemInfo } from './goods.ts';
import { newId, noId } from './ids.ts';
import type { MapLine } from './mapLine.ts';
import { cellCenter } from './maps.ts';
import type { Monster } from './monster.ts';
import type { Player } from './player.ts';
import type { Role } from './role.ts';

export const serverKey = 1;

const attributeInfos = (role: Role) =>
  [...attributesOf(role)]
    .filter(([type]) => type !== directPowerKey)
    .map(([type, value]) => new FightAttributeInfo({ type, value }));

const basicAttributeInfos = (role: Role) =>
  Object.entries({
    [basicAttribute.hp]: role.hp,
    [basicAttribute.level]: role.level,
    [basicAttribute.rage]: role.rage,
  }).map(([type, value]) => new BasisAttriInfo({ type: Number(type), value }));

/** What a player's own client is told of the player. Features add their part at `world.infoCreated.self`. */
export function myPlayerInfo(player: Player, role: Role): MyPlayerInfo {
  const { bag, cells, purse } = goodsOf(role);
  const info = new MyPlayerInfo({
    personId: player.id,
    name: role.name,
    mapModelId: role.map,
    x: role.x,
    y: role.y,
    dir: role.dir,
    exp: role.exp,
    // Clients keep attributes that aren't named. They may have been lost while the client was disconnected.
    attributeList: Object.values(attributeIds).map(
      (type) => new FightAttributeInfo({ type, value: attributeOf(role, type) }),
    ),
    basisAttriInfos: basicAttributeInfos(role),
    currencyInfos: Object.entries(purse).map(([type, value]) => currencyInfo(Number(type), value)),
    job: role.job,
    fightpower: roleCombatPower(role),
    cellnum: cells,
    guildId: noId,
    items: bag.map(itemInfo),
    serverKey,
  });
  role.world.infoCreated.self.emit(info, role);
  return info;
}

/** The bit of dead players in `PlayerInfo.state`. */
const deadBit = 0x20;

/** What other clients are told of a player. */
export function playerInfo(player: Player, now: number): PlayerInfo {
  const role = player.role!;
  const info = new PlayerInfo({
    personId: player.id,
    name: role.name,
    level: role.level,
    ...player.positionAt(now),
    hp: role.hp,
    maxHp: maxHpOf(role),
    serverKey,
    speed: player.speed,
    state: role.hp ? 0 : deadBit,
    job: role.job,
    dir: player.facing(now) ?? role.dir,
    positions: player.walk.pointsAhead(now).map(({ x, y }) => new Position(x, y)),
    team: noId,
    guildid: noId,
    fightpower: roleCombatPower(role),
  });
  role.world.infoCreated.around.emit(info, role);
  return info;
}

/** What anybody can look up about a role, online or not. */
export function playerBriefInfo(role: Role): PlayerBriefInfo {
  const info = new PlayerBriefInfo({
    playerid: new Long(role.id),
    playerName: role.name,
    serverid: serverKey,
    fightpower: roleCombatPower(role),
    level: role.level,
    job: role.job,
    fightAttributeInfos: attributeInfos(role),
    basisAttriInfos: basicAttributeInfos(role),
  });
  role.world.infoCreated.brief.emit(info, role);
  return info;
}

export const monsterInfo = (monster: Monster, line: MapLine, now: number): MonsterInfo =>
  new MonsterInfo({
    monsterId: monster.id,
    monsterModelId: monster.row.q_id,
    monsterName: monster.row.q_name,
    friendPara: monster.victim && new Long(monster.victim.id).toString(),
    level: monster.row.q_grade,
    mapId: line.map.q_map_id,
    ...monster.positionAt(now),
    hp: monster.hpInBar,
    maxHp: monster.hpPerBar,
    hprate: monster.barsLeft,
    buffs: buffsOf(monster).map((buff) => buffInfo(buff, line.world.date)),
    speed: monster.speed,
    dir: monster.dir,
    positions: monster.encodedPath(now),
  });

const eventNpcModels: readonly number[] = Object.values(eventNpcIds);

/** The NPCs that always stand on a map. Things to gather are in several places. */
export const npcsOf = (mapId: number): NpcInfo[] =>
  Q_npc.GetList()
    .filter((row) => row.q_map === mapId && row.q_isvisible === 1 && !eventNpcModels.includes(row.q_id))
    .flatMap((row) => {
      const cells: [number, number][] = row.q_pos ? JSON.parse(row.q_pos) : [[row.q_x, row.q_y]];
      return cells.map(
        ([x, y]) =>
          new NpcInfo({
            npcId: newId(),
            npcModelId: row.q_id,
            npcName: row.q_name,
            x: cellCenter(x),
            y: cellCenter(y),
            speed: row.q_speed,
            dir: row.q_direction,
          }),
      );
    });
