import { Mgr } from '#game/main/mgr';
import { GuildEnum } from '#game/module/guild/guildEnum';
import { AssignableOfficesOf } from '#game/module/guild/guildRights';
import { EnumDetails } from './playerBriefs';
import type { PlayerBriefInfo } from './playerRecords';

const { POWER_GUILD_BZCR, POWER_GUILD_RMFBZ, POWER_GUILD_RMJY, POWER_GUILD_CZ, POWER_GUILD_TCBP } = EnumDetails;

/** The office that each action gives to a member; `null` for the one that removes the member from the guild. */
export const officeByAction: Readonly<Record<string, number | null>> = {
  [POWER_GUILD_BZCR]: GuildEnum.MEMBER_GUILDER,
  [POWER_GUILD_RMFBZ]: GuildEnum.MEMBER_SECONDGUILDER,
  [POWER_GUILD_RMJY]: GuildEnum.MEMBER_ELITE,
  [POWER_GUILD_CZ]: GuildEnum.MEMBER_MENBER,
  [POWER_GUILD_TCBP]: null,
};
const guildActions = Object.keys(officeByAction);

/** Returns the actions that the player may take on this guild member; none if one of them isn't in the guild. */
export function GuildActionsFor({ playerid }: PlayerBriefInfo): readonly string[] {
  const { guildMembers } = Mgr.guild;
  const ownMember = guildMembers.Get(Mgr.player.mainPlayer.sid.toString());
  const target = guildMembers.Get(playerid.toString());
  if (!ownMember || !target) return [];
  const offices = AssignableOfficesOf(ownMember.guildPowerLevel, target.guildPowerLevel);
  return guildActions.filter((action) => offices.includes(officeByAction[action]));
}
