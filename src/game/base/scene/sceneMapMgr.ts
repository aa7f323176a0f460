import type { Node } from '#platform/node';

export const SceneMapMgr = {
  /** 0 while no map is loaded. */
  nMapId: 0,
  oLookTarget: null as Node | null,

  Init() {
    return SceneMapMgr;
  },

  OnFrame(): void {},

  SetLookMapMiddle(target?: Node | null): void {
    SceneMapMgr.oLookTarget = target ?? null;
  },
};
