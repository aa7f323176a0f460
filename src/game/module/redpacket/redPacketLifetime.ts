/** How long a red packet can be opened. */
export const packetLifetimeMs = 4 * 3_600_000;
