/** Colours of the gear of each grade. */
export interface GearDyes {
  /** The outfit that the gear looks like. */
  manOutfit: 'disciple' | 'wanderer' | 'nightBlade' | 'grandmaster' | 'king';
  womanOutfit: 'disciple' | 'crimson' | 'plum' | 'moonlight' | 'queen';
  robe: string;
  coat: string;
  under: string;
  deep: string;
  trim: string;
  sash: string;
  lining: string;
  metal: string;
  jewel: string;
}

// biome-ignore format: one grade a line
export const gearDyes = {
  bamboo: { manOutfit: 'disciple', womanOutfit: 'disciple', robe: '#b3c795', coat: '#b3c795', under: '#eee8cf', deep: '#7d9a5c', trim: '#4c6a38', sash: '#5f4a33', lining: '#6f8a52', metal: '#b8a070', jewel: '#7d9a5c' },
  forged: { manOutfit: 'wanderer', womanOutfit: 'crimson', robe: '#8a5f42', coat: '#7a5038', under: '#e2cfa8', deep: '#5a3b2a', trim: '#d79a4a', sash: '#3b2f2b', lining: '#4a3022', metal: '#c98a3c', jewel: '#d79a4a' },
  coldIron: { manOutfit: 'nightBlade', womanOutfit: 'crimson', robe: '#6f8699', coat: '#566b7e', under: '#dbe5ea', deep: '#3d4f60', trim: '#e4edf2', sash: '#33424f', lining: '#33424f', metal: '#cfdae0', jewel: '#7fb0d0' },
  cloud: { manOutfit: 'disciple', womanOutfit: 'plum', robe: '#e9f1f5', coat: '#c9dde9', under: '#9dbfd6', deep: '#86aec9', trim: '#5d8fb5', sash: '#4f7fa6', lining: '#8fb2c9', metal: '#c9d6de', jewel: '#6fb3d8' },
  redSky: { manOutfit: 'nightBlade', womanOutfit: 'crimson', robe: '#a3291f', coat: '#b8362a', under: '#f0c46a', deep: '#6e1a16', trim: '#f0c46a', sash: '#3a2020', lining: '#5c1814', metal: '#ecc05a', jewel: '#ff9a4a' },
  blackFrost: { manOutfit: 'grandmaster', womanOutfit: 'moonlight', robe: '#3a485c', coat: '#2f3c50', under: '#b9d0de', deep: '#1f2a3a', trim: '#cfe4f0', sash: '#8fb4cc', lining: '#1f2a3a', metal: '#d5e4ec', jewel: '#9fdcf0' },
  lightning: { manOutfit: 'grandmaster', womanOutfit: 'plum', robe: '#7a5aa6', coat: '#66479a', under: '#e8dcf6', deep: '#452c74', trim: '#e6c46c', sash: '#3a2560', lining: '#3a2560', metal: '#ecc66a', jewel: '#c79bff' },
  country: { manOutfit: 'grandmaster', womanOutfit: 'moonlight', robe: '#e9eeda', coat: '#4a8f78', under: '#9cc3a4', deep: '#2f6b58', trim: '#d9a640', sash: '#2f6b58', lining: '#2f6b58', metal: '#e8bb55', jewel: '#5ad0a0' },
  skyInk: { manOutfit: 'king', womanOutfit: 'queen', robe: '#2b2d38', coat: '#22242e', under: '#d8b45c', deep: '#14151c', trim: '#f0cc70', sash: '#b5382a', lining: '#14151c', metal: '#f0cc70', jewel: '#ff6a4a' },
  boundless: { manOutfit: 'king', womanOutfit: 'queen', robe: '#fffaf0', coat: '#fbf1dc', under: '#e9b94e', deep: '#e0c48c', trim: '#e9b94e', sash: '#c8402f', lining: '#c99a3c', metal: '#ffd970', jewel: '#ff7a5a' },
} satisfies Record<string, GearDyes>;

export type GearName = keyof typeof gearDyes;
export const gearNames = Object.keys(gearDyes) as GearName[];
