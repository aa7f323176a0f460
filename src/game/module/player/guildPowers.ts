import { Mgr } from '#game/main/mgr';
import { GuildEnum } from '#game/module/guild/guildEnum';
import { EnumDetails } from './playerBriefs';
import type { PlayerBriefInfo } from './playerRecords';

const { POWER_GUILD_BZCR, POWER_GUILD_RMFBZ, POWER_GUILD_RMJY, POWER_GUILD_CZ, POWER_GUILD_TCBP } = EnumDetails;
const { MEMBER_GUILDER: leader, MEMBER_SECONDGUILDER: deputy, MEMBER_ELITE: elite, MEMBER_MENBER: member } = GuildEnum;

/** What who has one office may do to who has another. */
const powers: Readonly<Record<number, Readonly<Record<number, readonly string[]>>>> = {
  [leader]: {
    [deputy]: [POWER_GUILD_BZCR, POWER_GUILD_CZ, POWER_GUILD_TCBP],
    [elite]: [POWER_GUILD_BZCR, POWER_GUILD_RMFBZ, POWER_GUILD_CZ, POWER_GUILD_TCBP],
    [member]: [POWER_GUILD_BZCR, POWER_GUILD_RMJY, POWER_GUILD_TCBP],
  },
  [deputy]: {
    [elite]: [POWER_GUILD_CZ, POWER_GUILD_TCBP],
    [member]: [POWER_GUILD_RMJY, POWER_GUILD_TCBP],
  },
};

/** The office that an action leads to. */
export const officeAfter: Readonly<Record<string, number>> = {
  [POWER_GUILD_BZCR]: leader,
  [POWER_GUILD_RMFBZ]: deputy,
  [POWER_GUILD_RMJY]: elite,
  [POWER_GUILD_CZ]: member,
};

/** Nothing while one of them isn't in the guild. */
export function GuildPowersOver({ playerid }: PlayerBriefInfo): readonly string[] {
  const { guildMembers } = Mgr.guild;
  const own = guildMembers.Get(Mgr.player.mainPlayer.sid.toString());
  const his = guildMembers.Get(playerid.toString());
  return (own && his && powers[own.guildPowerLevel]?.[his.guildPowerLevel]) || [];
}
