/** Motions of floating notices, and the buttons of dialogs. */
export const TipsEnum = {
  TYPE_STATIC: 1,
  TYPE_TOUCH: 2,
  TYPE_TOUCH_UP_HIDE: 3,
  TYPE_TOUCH_UP: 4,
  TYPE_ROLE_CENTER: 5,
  TYPE_UP_HIDE: 6,
  TYPE_UPLEFT_HIDE: 7,
  TYPE_UPRIGHT_HIDE: 8,
  TYPE_BOTTOM_HIDE: 9,
  TYPE_MARQUEE: 10,
  // These run in the marquee, too: shouts (传音) of other players, and the player's own.
  TYPE_SHOUT: 11,
  TYPE_OWN_SHOUT: 12,
  BUTTON_SURE: 'tips_button_sure',
  BUTTON_FALSE: 'tips_button_false',
  BUTTON_SURE_AND_FALSE: 'tips_button_sure_and_false',
} as const;
