import { ToolBase } from '#engine/tool/toolBase';
import { Q_map } from '#game/data/bean/maps';
import { Mgr } from '#game/main/mgr';
import { IsPeacefulMap } from '#game/module/player/pkModes';
import type { Point } from '#platform/point';

/** Functions about maps for other features. */
export const MapUtil = {
  /** Converts a position in the scene to one on the screen. */
  getObjectVScreenPt(objectV: Point | null): Point | null {
    if (!objectV) return null;
    const target = Mgr.sceneMap.oMapShow.oLookTarget;
    if (!target) return { x: 0, y: 0 };
    return {
      x: objectV.x - (target.x - ToolBase.GetWinWidth() * 0.5),
      y: objectV.y - (target.y - ToolBase.GetWinHeight() * 0.5),
    };
  },

  isMapCanPK: (mapId: number): boolean => !IsPeacefulMap(Q_map.Get(mapId)),
};
