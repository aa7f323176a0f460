import { Q_monster } from '../../src/game/data/bean/monsters.ts';
import { territories } from '../../src/game/module/kingguild/territories.ts';
import { type PlaceName, places } from '../content/places.ts';
import { monsterHpAt } from './balance.ts';
import { type CellPoint, pixelToCell } from './ground.ts';
import { monsterRow } from './monsters.ts';
import { roundToThreeDigits, rows } from './rows.ts';

// Levels of the monsters
const cityLevel = 45;
const royalLevel = 55;

/** A flag or a gate: it never moves or attacks. */
const immobileMonster = (id: number, name: string, body: 38 | 39 | 40 | 41 | 42, level: number, lives: number) =>
  monsterRow({
    id,
    name,
    body,
    level,
    kind: 'tame',
    otherColumns: {
      q_monster_type: 3,
      q_maxhp: roundToThreeDigits(monsterHpAt(level) * 5),
      q_hprate: lives,
      q_speed: 0,
      q_patrol: 0,
      q_carry_exp: 0,
      q_isminimap: 1,
    },
  });

/** The cities, each with its flag and the dungeon of its war. Their holders are saved in this order: it must stay. */
export const cities = [
  { zone: territories[0].zoneid, place: 'azureCity', flag: 6001 },
  { zone: territories[1].zoneid, place: 'whiteCity', flag: 6002 },
  { zone: territories[2].zoneid, place: 'blackCity', flag: 6003 },
] as const;

export const warMonsterIds = { guard: 6011, palace: 6013, gate: 6021, stoneGate: 6022 };

export const warMonsters = rows(Q_monster, [
  immobileMonster(6001, '青龙战旗', 38, cityLevel, 5),
  immobileMonster(6002, '白虎战旗', 39, cityLevel, 5),
  immobileMonster(6003, '玄武战旗', 40, cityLevel, 5),
  immobileMonster(warMonsterIds.gate, '王城木门', 41, royalLevel, 8),
  // Too strong to be broken during a war.
  immobileMonster(warMonsterIds.stoneGate, '王城石门', 42, royalLevel, 99),
  monsterRow({ id: warMonsterIds.guard, name: '护旗卫', body: 14, level: cityLevel }),
  monsterRow({ id: warMonsterIds.palace, name: '御前侍卫', body: 14, level: royalLevel }),
]);

/** The cell on a war's map where a flag, a gate or a guard is drawn. */
export function cellInWar(place: PlaceName, who: string): CellPoint {
  const { monsters } = places[place];
  return pixelToCell(monsters.find((one) => one.who === who)!.at);
}
