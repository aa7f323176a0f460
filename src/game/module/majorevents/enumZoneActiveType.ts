/** Kinds of activities that have their hours, as `Q_timing` numbers them. */
export const EnumZoneActiveType = {
  TYPE_ZONE: 1,
  TYPE_GUILD: 2,
  TYPE_GUARDCPITAL: 3,
  TYPE_SWORD: 4,
  TYPE_HUSONG: 5,
  TYPE_STOPKEEP: 6,
  TYPE_GUILDBOSS_JY: 7,
  TYPE_KINGNEUTRAL: 9,
  TYPE_WORLDBOSS: 10,
  TYPE_ZHUJIANTIANXIA: 11,
  TYPE_DOUBLEGUAJI: 12,
  TYPE_KINGGUID: 14,
  TYPE_MASTERBUCKET: 15,
  TYPE_GUILDBOSS: 16,
  TYPE_ERENGU: 17,
} as const;
