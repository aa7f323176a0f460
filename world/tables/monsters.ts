import { Q_monster, Q_monster_dropprob } from '../../src/game/data/bean/monsters.ts';
import { Q_scene_monster_area } from '../../src/game/data/bean/npcs.ts';
import type { monsterBodies } from '../content/figures.ts';
import { mapList, type PlaceName, places } from '../content/places.ts';
import { body, experienceOfKill } from './balance.ts';
import { type Goods, goods, json } from './cells.ts';
import { piecesOf } from './equipment.ts';
import { type CellPoint, spot } from './ground.ts';
import { item } from './items.ts';
import { type Row, rows, tidy } from './rows.ts';
import { roar, strike } from './skillIds.ts';

const kinds = { ordinary: 1, elite: 2, boss: 3, tame: 4, guildBoss: 5 } as const;
export type MonsterKind = keyof typeof kinds;

/** How much more of a fight each kind gives than an ordinary one of its level. */
const might = { ordinary: 1, elite: 6, boss: 60, tame: 1, guildBoss: 90 } as const;

export interface Monster {
  id: number;
  name: string;
  body: keyof typeof monsterBodies;
  level: number;
  kind?: MonsterKind;
  more?: Row<typeof Q_monster>;
}

/** Everything that fights follows the one curve by level; a row says who it is, and where it differs. */
export function monster({ id, name, body: look, level, kind = 'ordinary', more }: Monster): Row<typeof Q_monster> {
  const { attack = 0, defence = 0, crit, antiCrit, hit, dodge } = body(level);
  const isBoss = kind === 'boss' || kind === 'guildBoss';
  return {
    q_id: id,
    q_name: name,
    q_isminimap: kind === 'ordinary' ? 0 : 1,
    q_monster_type: kinds[kind],
    q_sculpt_resid: look,
    q_head_resid: look,
    q_grade: level,
    q_maxhp: tidy(attack * 3.2 * might[kind]),
    q_attack: tidy(defence * (isBoss ? 2.6 : kind === 'elite' ? 2.3 : 2)),
    q_defense: tidy(defence * 0.5),
    q_crt: Math.round(crit ?? 0),
    q_antiCrit: Math.round(antiCrit ?? 0),
    q_hit: Math.round(hit ?? 0),
    q_dodge: Math.round((dodge ?? 0) * 0.6),
    q_attack_speed: 1500,
    q_speed: 160,
    q_recover_hp_period: 5000,
    q_auto_recover_hp: isBoss ? 0 : 50,
    q_eyeshot: isBoss ? 12 : 6,
    q_patrol: isBoss ? 0 : 4,
    q_patrol_time: 6000,
    q_patrol_pro: isBoss ? 0 : 3000,
    q_pursuit: 14,
    // From a level on they don't wait to be struck.
    q_evasive_style: level < 10 && !isBoss ? 1 : 0,
    q_default_skill: `${isBoss ? roar : strike}_1`,
    q_carry_exp: tidy(experienceOfKill(level) * Math.sqrt(might[kind])),
    q_revive_time: isBoss ? 600 : kind === 'elite' ? 60 : 8,
    q_rank_show: isBoss ? 1 : 0,
    ...more,
  };
}

interface Roaming extends Monster {
  place: PlaceName;
  /** The one of the drawn place's creatures whose ground it holds. */
  who: string;
}
export interface Field extends Roaming {
  map: number;
  cell: CellPoint;
}

/** Who roams where between the town and the mountains. */
const fields = {
  boar: { id: 1001, name: '拱田野猪', body: 1, level: 2, place: 'village', who: 'wild boar' },
  riverBandit: { id: 1002, name: '水寇', body: 11, level: 5, place: 'village', who: 'river bandit' },
  fox: { id: 1011, name: '竹林灵狐', body: 28, level: 9, place: 'bamboo', who: 'green snake' },
  bandit: { id: 1012, name: '黑风山贼', body: 11, level: 13, place: 'bamboo', who: 'bandit' },
  chief: { id: 1013, name: '山贼头目·雷彪', body: 12, level: 16, kind: 'elite', place: 'bamboo', who: 'bandit chief' },
  wordless: { id: 1014, name: '无字门刺客', body: 13, level: 19, place: 'bamboo', who: 'grave ghost' },
  wolf: { id: 1021, name: '雪狼', body: 21, level: 23, place: 'snow', who: 'snow wolf' },
  deer: { id: 1022, name: '霜角鹿', body: 23, level: 27, place: 'snow', who: 'ice spirit' },
  tiger: { id: 1023, name: '白额雪虎', body: 22, level: 32, place: 'snow', who: 'white ape' },
  duellist: { id: 1031, name: '蒙面剑客', body: 13, level: 37, place: 'court', who: 'masked duellist' },
  guard: { id: 1032, name: '揽月台守卫', body: 14, level: 42, place: 'court', who: 'shadow guard' },
} as const satisfies Record<string, Roaming>;
export type FieldName = keyof typeof fields;

const list: readonly Roaming[] = Object.values(fields);
const settled = (one: Roaming): Field => ({ ...one, cell: spot(one.place, one.who), map: mapList[one.place].id });
export const field = (name: FieldName): Field => settled(fields[name]);
export const fieldsOf = (place: PlaceName): Field[] => list.filter((one) => one.place === place).map(settled);
/** The ordinary ones, from the weakest on. */
export const wild: readonly Field[] = list.filter(({ kind }) => !kind).map(settled);

/** Stands on guild maps; the client spares it by this number. */
const guildFlag = 6000;

export const monsters = rows(Q_monster, [
  ...list.map(monster),
  monster({ id: guildFlag, name: '帮派大旗', body: 33, level: 40, more: { q_speed: 0, q_patrol: 0, q_carry_exp: 0 } }),
]);

/** Chances in ten-thousandths, each item drawn on its own: [[item, count, chance], ...]. */
const loot = (level: number): string => {
  const grade = Math.min(8, 1 + Math.floor(level / 10));
  return json([
    ...piecesOf(grade).map((piece) => [piece, 1, 60]),
    [item.healing, 1, 600],
    [item.forgingStone, 1, 200],
    [item.skillBook, 1, 80],
  ]);
};

export const drops = (id: number, name: string, level: number, ...shown: Goods[]): Row<typeof Q_monster_dropprob> => ({
  q_monsterid: id,
  q_name: name,
  q_drop_show: goods(...shown),
  q_goods: loot(level),
});

export const fieldDrops = rows(
  Q_monster_dropprob,
  list.map(({ id, name, level }) => drops(id, name, level, [item.healing], [item.forgingStone])),
);

/** Where the servers let them appear. */
export const spawnAreas = rows(
  Q_scene_monster_area,
  list.map(({ id, place, who }) => {
    const { count, spread } = places[place].monsters.find((one) => one.who === who)!;
    const [x, y] = spot(place, who);
    return {
      q_id: id,
      q_mapid: mapList[place].id,
      q_monster_model: id,
      q_monster_num: count,
      q_center_x: x,
      q_center_y: y,
      q_radius: Math.ceil(spread / 50),
    };
  }),
);
