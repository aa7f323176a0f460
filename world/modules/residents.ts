import { Q_newfunc } from '../../src/game/data/bean/functions.ts';
import { lineFunctions } from '../../src/game/module/resline/lineFunctions.ts';
import { mapList } from '../content/places.ts';
import { putOn } from '../server/gear.ts';
import { giveTo, goodsOf } from '../server/goods.ts';
import { beginning, growths } from '../server/growthLines.ts';
import { entranceOf } from '../server/maps.ts';
import { type Ground, module } from '../server/module.ts';
import { firstId } from '../server/people.ts';
import type { Role } from '../server/role.ts';
import { lifeOf } from '../server/strength.ts';
import { honoursOf } from '../server/titles.ts';
import { equipment, slotCount } from '../tables/equipment.ts';
import { rankCount } from '../tables/lines.ts';
import { type Resident, residents } from '../tables/residents.ts';
import { titles } from '../tables/titles.ts';

/** The channel of those who play without a client. */
const channel = 'insider';
const firstResident = 9000;
const gradeLevels = 10;
/** Levels between two ranks of what grows with him. */
const rankLevels = 9;

const byName = new Map(residents.map((one) => [one.name, one]));

/** Who a role is among the world's own people; nobody for a player. */
export const residentOf = ({ id, name }: Role): Resident | undefined => (id < firstId ? byName.get(name) : undefined);

/** Where others name their guild, they say where they are at home. */
export function familyOf(role: Role): string | null {
  const one = residentOf(role);
  return one ? `${mapList[one.home].name}人家` : null;
}

function equip(role: Role): void {
  const goods = goodsOf(role);
  const grade = 1 + Math.floor(role.level / gradeLevels);
  for (let slot = 0; slot < slotCount; slot++) {
    // Hardly anybody has the best of everything.
    const own = slot && (role.id + slot) % 3 === 0 ? Math.max(1, grade - 1) : grade;
    giveTo(goods, { model: equipment(own, slot, 'role', role.job), num: 1 });
    putOn(goods, goods.lastId);
  }
}

function grow(role: Role): void {
  for (const [type, opener] of Object.entries(lineFunctions)) {
    const since = role.level - Q_newfunc.Get(opener)!.q_level;
    if (since < 0) continue;
    const layer = Math.min(rankCount, 1 + Math.floor(since / rankLevels));
    growths(role)[Number(type)] = {
      layer,
      star: (role.id + since) % 10,
      worn: Number(type) === 1 ? -layer : layer,
      ...beginning,
    };
  }
  const honours = honoursOf(role);
  for (const [i, { feat }] of titles.entries())
    if (feat && 'level' in feat && feat.level <= role.level) honours.owned.push(i + 1);
  honours.worn = honours.owned.at(-1) ?? 0;
}

/** The world's own people move in; who has come before stays as he is. */
export function settle({ world }: Ground): void {
  const { people } = world;
  for (const [i, { name, job, level, home }] of residents.entries()) {
    const id = firstResident + i;
    if (people.byId(id) || people.isTaken(name)) continue;
    const role = people.create(people.vouchedFor(`${name}|${channel}`), name, job, id);
    Object.assign(role, { level, ...entranceOf(mapList[home].id) });
    equip(role);
    grow(role);
    role.hp = lifeOf(role);
  }
}

export default module(({ world }) => {
  // A client reads the name after the guild's number.
  const tell = (info: { guildName: string | null }, role: Role) => {
    const family = familyOf(role);
    if (family) info.guildName = `0.${family}`;
  };
  world.tells.around.add(tell);
  world.tells.brief.add(tell);
});
