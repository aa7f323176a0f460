import { Q_character, Q_newrole_defaultvalue } from '../../src/game/data/bean/characters.ts';
import { entranceOf, home } from './maps.ts';

export interface Spot {
  map: number;
  x: number;
  y: number;
}

export interface OwnedItem {
  id: number;
  model: number;
  num: number;
  isBound: boolean;
}

/** A character as it is kept. Places are map pixels. */
export interface Role extends Spot {
  id: number;
  name: string;
  job: number;
  level: number;
  exp: number;
  hp: number;
  dir: number;
  /** Where he was on the map that he came from. */
  before: Spot | null;
  items: OwnedItem[];
}

const firstId = 10_000;
const itemsEach = 1 << 20;

/** Attributes of the body at a level, by number. */
export function attributesAt(level: number): Map<number, number> {
  const text = Q_character.Get(level)?.q_attribute ?? '';
  return new Map([...text.matchAll(/(\d+):(\d+)/g)].map(([, type, value]) => [Number(type), Number(value)]));
}

export const life = 7;
export const maxHp = (role: Role): number => attributesAt(role.level).get(life) ?? 1;

export function newRole(name: string, job: number, order: number): Role {
  const id = firstId + order;
  const start = Q_newrole_defaultvalue.Get(job % 2 ? 1 : 2);
  const items = (start?.q_bageitems ?? '')
    .split(':')
    .filter(Boolean)
    .map((text, i) => {
      const [model, num, bound] = text.split(',').map(Number);
      return { id: id * itemsEach + i, model, num, isBound: bound === 1 };
    });
  const level = start?.q_initlevel || 1;
  const role: Role = {
    id,
    name,
    job,
    level,
    exp: 0,
    hp: 0,
    dir: 4,
    ...entranceOf(home),
    before: null,
    items,
  };
  role.hp = maxHp(role);
  return role;
}
