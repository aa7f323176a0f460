import { EscapeMarkup } from '#engine/common/markup';
import type { Long } from '#engine/net/long';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { TeamHeadpanel } from '#game/ui/team';
import type { TeamMemberInfo } from './teamMessages';

const { TYPE_KFDR, TYPE_LFDR } = EnumZoneType;
const [male, female] = [1, 2];

/** A team member's card on the main screen. */
export class TeamHeadpanelExt extends TeamHeadpanel {
  playerId: Long | null = null;

  override Init(): void {
    super.Init();
    this.imgMan.visible = this.imgWoman.visible = false;
    this.SetSelected(false);
    this.OnClick(() => this.HandleSelfTouchEvent());
  }

  SetData(member: TeamMemberInfo): void {
    const { memberId, memberName, memberLevel, appearanceInfo } = member;
    // The selection belonged to the member who was shown here before.
    if (!this.playerId?.Equal(memberId)) this.SetSelected(false);
    this.playerId = memberId;
    this.imgFlag.visible = memberId.Equal(Mgr.team.leaderId);
    this.labName.SetText(EscapeMarkup(memberName));
    this.labLv.SetText(memberLevel);
    this.imgMan.visible = appearanceInfo.job === male;
    this.imgWoman.visible = appearanceInfo.job === female;
    this.progHp.setPercent(Mgr.team.HpPercentOf(member));
  }

  SetSelected(isSelected: boolean): void {
    this.imgGaoliang.visible = isSelected;
  }

  HandleSelfTouchEvent(): void {
    const name = this.labName.GetString();
    for (const card of this.parent?.children ?? [])
      if (card instanceof TeamHeadpanelExt) card.SetSelected(card.labName.GetString() === name);
    const zone = Mgr.zone.GetCurrentZoneType();
    if (zone === TYPE_LFDR || zone === TYPE_KFDR || this.playerId?.Equal(Mgr.player.mainPlayer.sid)) return;
    const menu = Mgr.uiMgr.ShowPanelByType('TeamTuchInfoExt', PanelLayer.TOP);
    menu.ShowPanelByPos(this.toWorld(0, this.height), this, Mgr.team.isLeader);
  }
}
