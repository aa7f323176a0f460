import { ToolMap } from '#engine/common/toolMap';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import type { MajorEventInfo } from '#game/module/majorevents/majoreventsMessages';

type Area = readonly [map: number, x: number, y: number, radius: number];

const [areaRow, chestRow, mostRow] = [1123, 1125, 1128];

const Areas = (): Area[] => JSON.parse(Q_global.Get(areaRow)?.q_string_value || '[]');
const IsHere = ([map]: Area) => map === Mgr.sceneMap.nMapId;
const Middle = ([, x, y]: Area) => ToolMap.GridPt2PixPt(x, y, true);

/** The contest for the masters' chests: where they lie, and how many the player has. */
export const MasterBucketUtil = {
  nGatherNum: 0,

  CheckPlayerInActivityMap: (): boolean => Areas().some(IsHere),

  CheckPlayerInActivityMapArea(): boolean {
    const own = Mgr.mainPlayer;
    if (!own) return false;
    return Areas().some((area) => {
      const middle = Middle(area);
      return IsHere(area) && Math.hypot(middle.x - own.x, middle.y + own.y) < area[3];
    });
  },

  /** Its record, while it goes on here. */
  CheckActivityIsOpen(): MajorEventInfo | false {
    return MasterBucketUtil.CheckPlayerInActivityMap() && Mgr.majorevents.GetOpen(EnumZoneActiveType.TYPE_MASTERBUCKET);
  },

  GetGatherCount: (): [gathered: number, most: number] => [
    MasterBucketUtil.nGatherNum,
    Q_global.Get(mostRow)?.q_int_value ?? 0,
  ],

  UpdateGatherCount(count: number): void {
    MasterBucketUtil.nGatherNum = count;
    Mgr.task._taskTrackPanel?.UpdateView();
  },

  AutoPath2ActivityRange(index: number): void {
    const area = Areas()[index];
    if (!area || !Q_global.Get(chestRow)?.q_int_value) return;
    if (IsHere(area)) Mgr.map.SendReqSameMapFlyMoveMessage(Middle(area));
    else Mgr.map.SendReqSmallFlyShoesMessage(area[0], Middle(area));
  },

  /** The nearer one; from elsewhere any of them. */
  Fly2ActivityArea(): void {
    const areas = Areas();
    const own = Mgr.mainPlayer?.GetGridPt();
    const here = areas.filter(IsHere);
    const Far = ([, x, y]: Area) => Math.hypot(x - own!.x, y - own!.y);
    const nearest = own && here.length ? here.reduce((a, b) => (Far(b) < Far(a) ? b : a)) : null;
    MasterBucketUtil.AutoPath2ActivityRange(
      nearest ? areas.indexOf(nearest) : Math.floor(Math.random() * areas.length),
    );
  },
};
