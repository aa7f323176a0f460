/** What the client keeps on the server for its player. */
export const EnumCustomMsgKey = {
  /** Followed bosses, each a list of ids joined by ",": of the world, and of the two tiers of the villains' valley. */
  BOSSCARE: 'shijieBoss',
  ERENGUV4: 'erenguv4',
  ERENGUV10: 'erenguv10',
  /** Whether he has seen what the first recharge brings. */
  MERCHANT: 'shouchong',
} as const;
