/** In milliseconds: so long a packet can be opened. */
export const packetLasts = 4 * 3_600_000;
