import type { Q_zone } from '#game/data/bean/zones';
import { TeamQuickTeamItem } from '#game/ui/team';

/** A team dungeon in the list. */
export class TeamQuickTeamItemExt extends TeamQuickTeamItem {
  private _zoneData!: Q_zone;

  GetData = (): Q_zone => this._zoneData;

  SetData(zone: Q_zone): void {
    this._zoneData = zone;
    this.labName.SetText(zone.q_name ?? '');
    this.SetSelect(false);
  }

  SetSelect(isSelected: boolean): void {
    this.imgSelect.visible = isSelected;
  }
}
