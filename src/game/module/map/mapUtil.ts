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

  /**
   * Returns true if the player's level is enough for a map, or at most `missingLevels` too low. Otherwise a notice
   * names the level. Called before the player gives up anything to go there.
   */
  CanEnter(map: number, missingLevels = 0): boolean {
    const level = Q_map.Get(map)?.q_map_min_level ?? 0;
    const isOpen = Mgr.player.mainPlayer.attributeData.level + missingLevels >= level;
    if (!isOpen) Mgr.tips.ShowNotice(`${level}级方可前往`);
    return isOpen;
  },

  isMapCanPK: (mapId: number): boolean => !IsPeacefulMap(Q_map.Get(mapId)),
};
