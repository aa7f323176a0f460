import { ToolMap } from '#engine/common/toolMap';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import type { MajorEventInfo } from '#game/module/majorevents/majoreventsMessages';
import { ParseUtil } from '#game/utils/parseUtil';

type ChestArea = readonly [map: number, x: number, y: number, radius: number];

/** Ids in `Q_global`. */
const areasGlobalId = 1123;
const chestGlobalId = 1125;
const maxChestsGlobalId = 1128;

const ChestAreas = (): ChestArea[] => ParseUtil.ReadList(Q_global.Get(areasGlobalId)?.q_string_value);
const IsOnThisMap = ([map]: ChestArea) => map === Mgr.sceneMap.nMapId;
const CenterPx = ([, x, y]: ChestArea) => ToolMap.GridPt2PixPt(x, y, true);

/** The chest contest (掌门斗宝): the areas with the chests, and how many the player has opened. */
export const MasterBucketUtil = {
  nGatherNum: 0,
  /** True until the contest ends, once the player has gone there by the event's own buttons. */
  hasJoined: false,

  CheckPlayerInActivityMap: (): boolean => ChestAreas().some(IsOnThisMap),

  CheckPlayerInActivityMapArea(): boolean {
    const mainPlayer = Mgr.mainPlayer;
    if (!mainPlayer) return false;
    return ChestAreas().some((area) => {
      const center = CenterPx(area);
      return IsOnThisMap(area) && Math.hypot(center.x - mainPlayer.x, center.y + mainPlayer.y) < area[3];
    });
  },

  /** Returns the timed event while it is open on this map, otherwise false. */
  CheckActivityIsOpen(): MajorEventInfo | false {
    return (
      MasterBucketUtil.CheckPlayerInActivityMap() &&
      Mgr.majorevents.GetRunningEvent(EnumZoneActiveType.TYPE_MASTERBUCKET)
    );
  },

  /** True if the player has joined the contest, and can still open chests there. */
  IsTakingPart(): boolean {
    const [gathered, most] = MasterBucketUtil.GetGatherCount();
    const isThere = MasterBucketUtil.CheckPlayerInActivityMapArea() && !!MasterBucketUtil.CheckActivityIsOpen();
    return MasterBucketUtil.hasJoined && isThere && gathered < most;
  },

  GetGatherCount: (): [gathered: number, most: number] => [
    MasterBucketUtil.nGatherNum,
    Q_global.Get(maxChestsGlobalId)?.q_int_value ?? 0,
  ],

  UpdateGatherCount(count: number): void {
    MasterBucketUtil.nGatherNum = count;
    Mgr.task._taskTrackPanel?.UpdateView();
  },

  /** Called for each sign of the contest's end, since a lost connection may hide one of them. */
  OnEventEnded(): void {
    MasterBucketUtil.hasJoined = false;
    MasterBucketUtil.UpdateGatherCount(0);
  },

  AutoPath2ActivityRange(index: number): void {
    const area = ChestAreas()[index];
    if (!area || !Q_global.Get(chestGlobalId)?.q_int_value) return;
    Mgr.player.StopAll(IsOnThisMap(area));
    MasterBucketUtil.hasJoined = true;
    if (IsOnThisMap(area)) Mgr.map.SendReqSameMapFlyMoveMessage(CenterPx(area));
    else Mgr.map.SendReqSmallFlyShoesMessage(area[0], CenterPx(area));
  },

  /** Flies to the nearest area on this map, from other maps to a random one. */
  Fly2ActivityArea(): void {
    const areas = ChestAreas();
    const playerCell = Mgr.mainPlayer?.GetGridPt();
    const areasOnThisMap = areas.filter(IsOnThisMap);
    const distanceTo = ([, x, y]: ChestArea) => Math.hypot(x - playerCell!.x, y - playerCell!.y);
    const nearest =
      playerCell && areasOnThisMap.length
        ? areasOnThisMap.reduce((a, b) => (distanceTo(b) < distanceTo(a) ? b : a))
        : null;
    MasterBucketUtil.AutoPath2ActivityRange(
      nearest ? areas.indexOf(nearest) : Math.floor(Math.random() * areas.length),
    );
  },
};
