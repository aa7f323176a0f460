import type { Widget } from './widget';

/** The control classes by the types that layout files name. `controls.ts` fills it, so that controls may build controls. */
export const controlTypes: Record<string, (new () => Widget) | undefined> = Object.create(null);
