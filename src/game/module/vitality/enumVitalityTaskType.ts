/** Activities that give vitality, by their ids in `Q_vitality`. */
export const EnumVitalityTaskType = {
  /** The first login of the day from the small client. */
  WEIDUAN: 1,
  TASK_RICHANG: 2,
  TASK_BANGHUI: 3,
  SHOP_BINDGOLD: 4,
  SHOP_GOLD: 5,
  TASK_JUQING: 6,
  XUNBAO: 7,
  ZONE_CGYX: 8,
  ZONE_MOYU: 9,
  ZONE_XUKONG: 10,
  ZONE_TEAM: 11,
  ZONE_KUAFU_JJC: 12,
  ZONE_JJC: 13,
  ZONE_BOSS: 14,
  ZONE_PROTECT: 15,
  ZONE_MJZY: 16,
  ZONE_SHJJ: 17,
  /** Melting old gear. */
  SZJL: 18,
  VIP: 19,
  ONE_VS_ONE: 20,
} as const;
