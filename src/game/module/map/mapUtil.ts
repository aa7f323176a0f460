import { ToolBase } from '#engine/tool/toolBase';
import { Q_map } from '#game/data/bean/maps';
import { Mgr } from '#game/main/mgr';
import { IsPeaceful } from '#game/module/player/pkModes';
import type { Point } from '#platform/point';

/** What others ask of the map. */
export const MapUtil = {
  /** Where on the screen something of the scene stands. */
  getObjectVScreenPt(objectV: Point | null): Point | null {
    if (!objectV) return null;
    const target = Mgr.sceneMap.oMapShow.oLookTarget;
    if (!target) return { x: 0, y: 0 };
    return {
      x: objectV.x - (target.x - ToolBase.GetWinWidth() * 0.5),
      y: objectV.y - (target.y - ToolBase.GetWinHeight() * 0.5),
    };
  },

  isMapCanPK: (mapId: number): boolean => !IsPeaceful(Q_map.Get(mapId)),
};
