import { Q_map } from '#game/data/bean/maps';
import { Q_timing } from '#game/data/bean/timedActivities';
import { Q_raid } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { FBAwardMain } from '#game/ui/zone/duorenfuben';
import { DropsPage } from '../dropsPage';
import { EnumZoneType } from '../enumZoneType';

const linkedEventId = 21;

/** The tracker's reward page in a team dungeon. */
export class FBAwardMainExt extends DropsPage(FBAwardMain) {
  override Init(): void {
    super.Init();
    this.AddRewardList(this.imgBg);
    this.InitView();
  }

  InitView(): void {
    const isLinked = Mgr.sceneMap.ZoneType === EnumZoneType.TYPE_LFDR;
    this.labFB1.SetText(isLinked ? '英雄崛起:' : '多人副本:');
    this.labName.SetText(Q_map.Get(Mgr.sceneMap.nMapId)?.q_map_name ?? '');
    this.labAwardCue.SetString('伤害排行');
    const shown = isLinked ? Q_timing.Get(linkedEventId) : Q_raid.Get(Mgr.crossteam.curzoneModelId);
    this.InitGird(shown?.q_item_show);
  }
}
