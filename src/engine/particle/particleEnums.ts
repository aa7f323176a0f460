/** How the colour and the opacity of a particle follow from their keyframes. */
export const EnumEmitColor = {
  /** Changes over the particle's life. */
  E_COLOR_STANDER: 0,
  /** A random one, which the particle keeps. */
  E_COLOR_RANDOM: 1,
  /** Each batch of births gets the next keyframe, and keeps it. */
  E_COLOR_NEXTKEY: 2,
  /** Changes over the particle's life. */
  E_ALPHA_STANDER: 0,
  /** A random one, which the particle keeps. */
  E_ALPHA_RANDOM: 1,
} as const;

export const EnumEmitProxy = { E_POINT: 0, E_LINE: 1, E_CIRCLE: 2, E_AREA: 3 } as const;

export const EnumMoveProxy = { E_GRAVITY: 0, E_RADIAL: 1 } as const;

/** Most particles that an emitter can have at a time. */
export const maxParticles = 16_384;
