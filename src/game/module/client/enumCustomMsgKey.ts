/** Keys of the settings that the server keeps for the player. */
export const EnumCustomMsgKey = {
  /** Followed bosses, each a list of ids joined by ",": of the world, and of the two tiers of the villains' valley. */
  BOSSCARE: 'shijieBoss',
  ERENGUV4: 'erenguv4',
  ERENGUV10: 'erenguv10',
} as const;
