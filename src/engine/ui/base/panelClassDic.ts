import type { MUIPanel } from './panel';

/** The screens by name; the game registers them when it starts. */
export const PanelClassDic: Record<string, (new () => MUIPanel) | undefined> = Object.create(null);
