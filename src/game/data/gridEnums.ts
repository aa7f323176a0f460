/** Where an item cell is. It decides which buttons the item card has. */
export const GridTypeEnum = {
  BACKPACK: 0,
  SHOP: 1,
  STORE: 2,
  EQUIP: 3,
  SHORTCUT: 4,
  SKILL: 5,
  StaticGrid: 6,
  TRANSACTIONSGRID: 7,
  TEMPORARYBACK: 8,
  HORSEEQUIP: 9,
  SHOWITEM: 10,
  PETSKILL: 11,
  HORSEWEAPON: 12,
  STALL: 13,
  RECYCLE: 14,
  XUNBAOSTORE: 15,
  DIGBOSSSTORE: 16,
  STOREJUANXIAN: 17,
  XUEFU: 18,
  EQUIPOTHER: 19,
  STOREBACKPACK: 20,
  EQUIPWARED: 21,
  SUITEQUIP: 22,
} as const;

/** What a tap on a cell opens. */
export const GridInteractionType = { BLACK: -1, ITEMSHOW: 0, NORMALSKILLSHOW: 1, RESLINESKILLSHOW: 2 } as const;
