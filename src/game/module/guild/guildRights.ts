import { Q_guild } from '#game/data/bean/guilds';
import { GuildEnum } from './guildEnum';

const { MEMBER_GUILDER: leader, MEMBER_SECONDGUILDER: deputy, MEMBER_ELITE: elite, MEMBER_MENBER: member } = GuildEnum;

/** Offices that a member can give to another, by the offices of both. `null`: can expel the other. */
const assignableOffices: Readonly<Record<number, Readonly<Record<number, readonly (number | null)[]>>>> = {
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

export const AssignableOfficesOf = (ownOffice: number, otherOffice: number): readonly (number | null)[] =>
  assignableOffices[ownOffice]?.[otherOffice] ?? [];

/** True if a member in that office can accept applications and invite players. */
export const MayAcceptApplications = (office: number | undefined): boolean => office === leader || office === deputy;

export const maxGuildNameLength = 5;
export const maxNoticeLength = 70;

export const IsGuildName = (name: string): boolean =>
  name.length <= maxGuildNameLength && /^[\u4e00-\u9fa5]+$/.test(name);

export const MaxMembers = (level: number): number => Q_guild.Get(level)?.q_member ?? 0;
