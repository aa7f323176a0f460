export interface CCColor {
  /** 0xRRGGBB */
  rgb: number;
  /** 0 to 255 */
  alpha: number;
}

/** From 0xAARRGGBB, as a number or as a text of it; without an alpha of its own the colour has the one given. */
export function GetCCColor(color: number | string | null | undefined, alpha?: number): CCColor {
  const text = typeof color === 'string' ? color.trim() : '';
  const value = typeof color === 'number' ? color : /^(0x[\da-f]+|\d+)$/i.test(text) ? Number(text) : 0;
  return { rgb: value & 0xffffff, alpha: (value >>> 24) % 256 || alpha || 255 };
}
