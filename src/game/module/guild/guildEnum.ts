/** Pages of the guild window, and offices of its members: a smaller number is a higher office. */
export const GuildEnum = {
  PANEL_INFO: 'guild_panel_Info',
  PANEL_MEMBER: 'guild_panel_member',
  PANEL_LIST: 'guild_panel_list',
  PANEL_SKILL: 'guild_panel_skill',
  PANEL_BOSS: 'guild_panel_boss',
  PANEL_FLAG: 'guild_panel_flag',

  MEMBER_GUILDER: 0,
  MEMBER_SECONDGUILDER: 1,
  MEMBER_ELITE: 2,
  MEMBER_MENBER: 127,
} as const;
