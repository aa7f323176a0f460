import type { Q_map } from '#game/data/bean/maps';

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
const minKillsForRedName = 3;
/** The minimum level of both players on maps that protect newcomers, for auto-fight and for attacks by hand. */
export const minPkLevel = { auto: 30, byHand: 51 } as const;

/** What the PK rules need to know about another player. */
export interface OtherPlayer {
  kills: number;
  hasGreyName: boolean;
  /** In the same team. */
  isTeamMember: boolean;
  /** True also if neither has a guild. */
  isInOwnGuild: boolean;
  isFromOwnServer: boolean;
}

type PlayerCheck = (rival: OtherPlayer) => boolean;

export const HasRedName = ({ kills }: Pick<OtherPlayer, 'kills'>): boolean => kills >= minKillsForRedName;
/** True if the player has attacked or killed peaceful players, so that everybody may attack them. */
export const IsOutlaw = (rival: Pick<OtherPlayer, 'kills' | 'hasGreyName'>): boolean =>
  rival.hasGreyName || HasRedName(rival);

/** Which players can be attacked by a tap. */
const canAttackByMode: Readonly<Record<number, PlayerCheck>> = {
  [PK_MODE_PEACE]: IsOutlaw,
  [PK_MODE_TEAM]: ({ isTeamMember }) => !isTeamMember,
  [PK_MODE_GUILD]: ({ isInOwnGuild }) => !isInOwnGuild,
  [PK_MODE_ALL]: () => true,
  [PK_MODE_EVIL]: IsOutlaw,
};
/** Which players auto-fight attacks. */
const canAutoAttackByMode: Readonly<Record<number, PlayerCheck>> = {
  ...canAttackByMode,
  [PK_MODE_PEACE]: (rival) => IsOutlaw(rival) && !rival.isTeamMember && !rival.isInOwnGuild,
  [PK_MODE_EVIL]: HasRedName,
  [PK_MODE_SERVER]: ({ isFromOwnServer }) => !isFromOwnServer,
};

export const CanAttackInMode = (mode: number, rival: OtherPlayer): boolean => canAttackByMode[mode]?.(rival) ?? false;
export const CanAutoAttackInMode = (mode: number, rival: OtherPlayer): boolean =>
  canAutoAttackByMode[mode]?.(rival) ?? false;

/** True on maps that are labelled as peaceful. */
export const IsPeacefulMap = (map: Q_map | undefined): boolean => map?.q_map_pk === 1 && map.q_map_pkprotection === 1;

export const pkRefusals = {
  safe: '很抱歉，安全区内禁止攻击其他玩家',
  newcomer: '很抱歉，你或对方玩家正处于新手保护期',
  mode: '很抱歉，当前PK模式不能对玩家造成伤害',
};

/** Returns why players of these levels can't fight on this map; null if they can. `minLevel` is from `minPkLevel`. */
export function MapPkRefusal(map: Q_map | undefined, minLevel: number, ...levels: readonly number[]): string | null {
  if (map?.q_map_safe === 1) return pkRefusals.safe;
  return map?.q_map_pkprotection && Math.min(...levels) < minLevel ? pkRefusals.newcomer : null;
}

export const ModePkRefusal = (mode: number, rival: OtherPlayer): string | null =>
  CanAttackInMode(mode, rival) ? null : pkRefusals.mode;
