/** Colours with a meaning of their own. The texts suit `TextUtil.AddColor` as well as the controls. */
export const ColorUtil = {
  /** Countdowns, and what is missing or not met. */
  SYS_RED: '0xdf2505',
  /** What is met or there in full. */
  SYS_GREEN: '0x00c957',
  /** Names of places, and challenges that are done. */
  N_GREEN_STR: '0x7dff4f',
  /** The mark on a skill's cell. */
  N_ORANGE_SKILL_UINT: 0xdebc93,

  NumToHtmlC: (colour: number): string => `#${Math.trunc(colour).toString(16)}`,
};
