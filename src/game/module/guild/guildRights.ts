import { Q_guild } from '#game/data/bean/guilds';
import { GuildEnum } from './guildEnum';

const { MEMBER_GUILDER: leader, MEMBER_SECONDGUILDER: deputy, MEMBER_ELITE: elite, MEMBER_MENBER: member } = GuildEnum;

/** What who has one office may make of who has another; `null` sends him away. */
const powers: Readonly<Record<number, Readonly<Record<number, readonly (number | null)[]>>>> = {
  [leader]: {
    [deputy]: [leader, member, null],
    [elite]: [leader, deputy, member, null],
    [member]: [leader, elite, null],
  },
  [deputy]: {
    [elite]: [member, null],
    [member]: [elite, null],
  },
};

export const PowersOver = (own: number, his: number): readonly (number | null)[] => powers[own]?.[his] ?? [];

/** Whether he takes people in, and asks them. */
export const MayAccept = (office: number | undefined): boolean => office === leader || office === deputy;

export const longestGuildName = 5;
export const longestNotice = 70;

export const IsGuildName = (name: string): boolean =>
  name.length <= longestGuildName && /^[\u4e00-\u9fa5]+$/.test(name);

export const MostMembers = (level: number): number => Q_guild.Get(level)?.q_member ?? 0;
