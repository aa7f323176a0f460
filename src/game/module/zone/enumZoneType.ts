/** `q_zone_type` of dungeons; 0 is an open map. */
export const EnumZoneType = {
  TYPE_JQ: 1,
  TYPE_JJ: 2,
  TYPE_JY: 3,
  TYPE_VIP: 4,
  TYPE_WD: 5,
  TYPE_KFDR: 6,
  TYPE_GUILDBOSS: 7,
  TYPE_SWORD: 8,
  TYPE_LFDR: 9,
  TYPE_XINGMO: 10,
  TYPE_KINGGUID: 12,
  TYPE_KINGNEUTRAL: 13,
  TYPE_ERENGU: 17,
  TYPE_GUANGWU: 101,
} as const;
