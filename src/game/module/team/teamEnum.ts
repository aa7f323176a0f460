/** Pages of the team window, lists of its quick-team page, and lists of players to invite. */
export const TeamEnum = {
  PANEL_TEAM_CREATE: 1,
  PANEL_TEAM_TEAM: 2,
  PANEL_TEAM_QUICK_TEAM: 3,
  PANEL_TEAM_APPLY: 4,
  PANEL_TEAM_INVITE: 5,

  PANEL_ALL_FB: 6,
  PANEL_RAID_FB: 7,
  PANEL_CURMAP_FB: 8,

  PANEL_FRIEND: 9,
  PANEL_GROUP: 10,
  PANEL_SEARCH: 11,
} as const;
