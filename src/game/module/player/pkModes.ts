import type { Q_map } from '#game/data/bean/maps';
import { EnumZoneType } from '#game/module/zone/enumZoneType';

/** Whom somebody's blows may hurt. */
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
const killsOfKiller = 3;
/** Where newcomers are protected, both must have this level: to be sought by who fights by himself, and to be struck by a tap. */
export const grownUp = { auto: 30, tap: 51 } as const;

/** Somebody, as he looks to whoever would strike him. */
export interface Rival {
  kills: number;
  isGrey: boolean;
  /** Of the same team. */
  isMate: boolean;
  /** Two who have none are of one guild. */
  isOfGuild: boolean;
  isOfServer: boolean;
}

type Rule = (rival: Rival) => boolean;

export const IsRed = ({ kills }: Pick<Rival, 'kills'>): boolean => kills >= killsOfKiller;
/** He has attacked or killed the peaceful: anybody may strike him. */
export const IsOutlaw = (rival: Pick<Rival, 'kills' | 'isGrey'>): boolean => rival.isGrey || IsRed(rival);

const targets: Readonly<Record<number, Rule>> = {
  [PK_MODE_PEACE]: IsOutlaw,
  [PK_MODE_TEAM]: ({ isMate }) => !isMate,
  [PK_MODE_GUILD]: ({ isOfGuild }) => !isOfGuild,
  [PK_MODE_ALL]: () => true,
  [PK_MODE_EVIL]: IsOutlaw,
  [PK_MODE_SERVER]: ({ isOfServer }) => isOfServer,
};
/** Whom one must mean to strike. */
const spared: Readonly<Record<number, Rule>> = {
  [PK_MODE_PEACE]: ({ isMate, isOfGuild }) => isMate || isOfGuild,
  [PK_MODE_EVIL]: (rival) => !IsRed(rival),
};

export const MayStrike = (mode: number, rival: Rival): boolean => targets[mode]?.(rival) ?? false;
/** Whether who fights by himself goes for him. */
export const MaySeek = (mode: number, rival: Rival): boolean => MayStrike(mode, rival) && !spared[mode]?.(rival);

/** A sign says so: nobody fights anybody here, whatever his level. */
export const IsPeaceful = (map: Q_map | undefined): boolean =>
  map?.q_map_safe === 1 || (map?.q_map_pk === 1 && map.q_map_pkprotection === 1);

const contests: readonly number[] = [
  EnumZoneType.TYPE_SWORD,
  EnumZoneType.TYPE_KINGGUID,
  EnumZoneType.TYPE_KINGNEUTRAL,
];

/** Where all have come to fight, its quiet corners shelter nobody. */
export const HasRefuges = (map: Q_map | undefined): boolean => !contests.includes(map?.q_mapzone_type ?? 0);

export const pkRefusals = {
  safe: '很抱歉，安全区内禁止攻击其他玩家',
  novice: '很抱歉，你或对方玩家正处于新手保护期',
  mode: '很抱歉，当前PK模式不能对玩家造成伤害',
  risen: '对方刚刚苏醒，不受侵扰',
};

/** Why people of these levels don't fight on this map; nothing if they may. */
export function WhyNotHere(map: Q_map | undefined, least: number, ...levels: readonly number[]): string | null {
  if (IsPeaceful(map)) return pkRefusals.safe;
  return map?.q_map_pkprotection && Math.min(...levels) < least ? pkRefusals.novice : null;
}

export const WhyNot = (mode: number, rival: Rival): string | null => (MayStrike(mode, rival) ? null : pkRefusals.mode);
