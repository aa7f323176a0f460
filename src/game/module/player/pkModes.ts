import type { Q_map } from '#game/data/bean/maps';
import { EnumZoneType } from '#game/module/zone/enumZoneType';

/** PK modes: which players the own attacks can hit. */
export const EnumPkMode = {
  PK_MODE_PEACE: 0,
  PK_MODE_TEAM: 1,
  PK_MODE_GUILD: 2,
  PK_MODE_ALL: 3,
  PK_MODE_TRIBE: 4,
  PK_MODE_EVIL: 5,
  PK_MODE_SERVER: 6,
} as const;

const { PK_MODE_PEACE, PK_MODE_TEAM, PK_MODE_GUILD, PK_MODE_ALL, PK_MODE_EVIL, PK_MODE_SERVER } = EnumPkMode;
const minKillsOfRed = 3;
/** The minimum level of both players on maps that protect newcomers, for auto-fight and for attacks by hand. */
export const minPkLevel = { auto: 30, byHand: 51 } as const;

/** What the PK rules need to know about another player. */
export interface Rival {
  kills: number;
  isGrey: boolean;
  /** In the same team. */
  isMate: boolean;
  /** True also if neither has a guild. */
  isOfGuild: boolean;
  isOfServer: boolean;
}

type Rule = (rival: Rival) => boolean;

export const IsRed = ({ kills }: Pick<Rival, 'kills'>): boolean => kills >= minKillsOfRed;
/** True if the player has attacked or killed peaceful players, so that everybody may attack them. */
export const IsOutlaw = (rival: Pick<Rival, 'kills' | 'isGrey'>): boolean => rival.isGrey || IsRed(rival);

const targets: Readonly<Record<number, Rule>> = {
  [PK_MODE_PEACE]: IsOutlaw,
  [PK_MODE_TEAM]: ({ isMate }) => !isMate,
  [PK_MODE_GUILD]: ({ isOfGuild }) => !isOfGuild,
  [PK_MODE_ALL]: () => true,
  [PK_MODE_EVIL]: IsOutlaw,
  [PK_MODE_SERVER]: ({ isOfServer }) => isOfServer,
};
/** Players that auto-fight leaves alone, although the PK mode allows to attack them. */
const sparedByAutoFight: Readonly<Record<number, Rule>> = {
  [PK_MODE_PEACE]: ({ isMate, isOfGuild }) => isMate || isOfGuild,
  [PK_MODE_EVIL]: (rival) => !IsRed(rival),
};

export const CanAttackInMode = (mode: number, rival: Rival): boolean => targets[mode]?.(rival) ?? false;
/** True if auto-fight attacks this player. */
export const CanAutoAttackInMode = (mode: number, rival: Rival): boolean =>
  CanAttackInMode(mode, rival) && !sparedByAutoFight[mode]?.(rival);

/** True on maps where players can't fight each other at any level. */
export const IsPeaceful = (map: Q_map | undefined): boolean =>
  map?.q_map_safe === 1 || (map?.q_map_pk === 1 && map.q_map_pkprotection === 1);

const warDungeons: readonly number[] = [
  EnumZoneType.TYPE_SWORD,
  EnumZoneType.TYPE_KINGGUID,
  EnumZoneType.TYPE_KINGNEUTRAL,
];

/** False in wars, whose maps have no safe areas. */
export const HasSafeAreas = (map: Q_map | undefined): boolean => !warDungeons.includes(map?.q_mapzone_type ?? 0);

export const pkRefusals = {
  safe: '很抱歉，安全区内禁止攻击其他玩家',
  novice: '很抱歉，你或对方玩家正处于新手保护期',
  mode: '很抱歉，当前PK模式不能对玩家造成伤害',
  risen: '对方刚刚苏醒，不受侵扰',
};

/** Returns why players of these levels can't fight on this map; null if they can. `least` is from `minPkLevel`. */
export function WhyNotHere(map: Q_map | undefined, least: number, ...levels: readonly number[]): string | null {
  if (IsPeaceful(map)) return pkRefusals.safe;
  return map?.q_map_pkprotection && Math.min(...levels) < least ? pkRefusals.novice : null;
}

export const WhyNotInMode = (mode: number, rival: Rival): string | null =>
  CanAttackInMode(mode, rival) ? null : pkRefusals.mode;
