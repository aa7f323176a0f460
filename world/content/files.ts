/** The files that a job makes, by names that the catalogue maps to the paths that the client requests. */
export type Files = Record<string, Uint8Array>;

export { encodeWebp as webp } from './webp.ts';

export const json = (value: unknown): Uint8Array => Buffer.from(JSON.stringify(value));
