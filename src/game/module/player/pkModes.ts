import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { Q_map } from '#game/data/bean/maps';
import { Mgr } from '#game/main/mgr';

/** Whom the player's blows may hurt. */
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
const safe = 1;
/** Novices are protected up to these levels: from whoever fights by himself, and from a tap. */
export const novices = { auto: 30, tap: 51 } as const;

const IsRed = ({ killNum }: ScenePlayer) => killNum >= killsOfKiller;
const IsMarked = (player: ScenePlayer) => IsRed(player) || player.pkValue > 0;
const IsMate = (player: ScenePlayer) => Mgr.team.IsTeamMember(player.oSid);
/** Two who have none count as one guild. */
const IsOfGuild = ({ guildId }: ScenePlayer) => {
  const own = Mgr.mainPlayer!.guildId;
  return guildId && own ? guildId.Equal(own) : guildId === own;
};

type Rule = (player: ScenePlayer) => boolean;

/** Who fights by himself spares his friends, whatever they have done. */
const auto: Readonly<Record<number, Rule>> = {
  [PK_MODE_PEACE]: (player) => IsMarked(player) && !IsMate(player) && !IsOfGuild(player),
  [PK_MODE_TEAM]: (player) => !IsMate(player),
  [PK_MODE_GUILD]: (player) => !IsOfGuild(player),
  [PK_MODE_ALL]: () => true,
  [PK_MODE_EVIL]: IsRed,
  [PK_MODE_SERVER]: ({ serverKey }) => serverKey !== Mgr.mainPlayer!.serverKey,
};

const byHand: Readonly<Record<number, Rule>> = {
  [PK_MODE_PEACE]: IsMarked,
  [PK_MODE_TEAM]: auto[PK_MODE_TEAM],
  [PK_MODE_GUILD]: auto[PK_MODE_GUILD],
  [PK_MODE_ALL]: auto[PK_MODE_ALL],
  [PK_MODE_EVIL]: IsMarked,
};

export const MayFight = (player: ScenePlayer): boolean => auto[Mgr.mainPlayer!.curPkMode]?.(player) ?? false;
export const MayTap = (mode: number, player: ScenePlayer): boolean => byHand[mode]?.(player) ?? false;

export type Ground = 'free' | 'safe' | 'novice';

/** What the map says about a fight between these two. */
export function GroundOf(player: ScenePlayer, noviceUpTo: number): Ground {
  const row = Q_map.Get(Mgr.sceneMap.nMapId);
  if (row?.q_map_safe === safe) return 'safe';
  const isNovice = Mgr.mainPlayer!.nCurLevel < noviceUpTo || player.nCurLevel < noviceUpTo;
  return row?.q_map_pkprotection && isNovice ? 'novice' : 'free';
}
