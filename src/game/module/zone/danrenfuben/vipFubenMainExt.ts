import { loadReleasable, UIRes } from '#engine/ui/base/uiRes';
import { Mgr } from '#game/main/mgr';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { EnumZoneType } from '../enumZoneType';
import { FubenStrip } from './fubenStrip';
import { VipFubenFrameExt } from './vipFubenFrameExt';

const vipOfferEndsAtLevel = 9;

/** Page of the VIP dungeons, with one run a day each. */
export class VipFubenMainExt extends FubenStrip<VipFubenFrameExt> {
  override Init(): void {
    super.Init();
    // The layout is that of another page, with another background.
    UIRes.LoadOtherRes('other/ground-treasuries', loadReleasable);
    this.imgGround.SetImage('other/ground-treasuries/ground.png');
    this.labCue11.SetHtmlText('副本每日凌晨<font color="#7dff8a">00:00</font>重置');
    this.btnCue.visible = this.imgBg.visible = false;
    this.btnSaodang.SetTitleText('快速提升VIP');
    this.btnSaodang.OnClick(() => Mgr.uiMgr.ShowPanelByType('RechargePanelExt'));
    this.InitStrip(EnumZoneType.TYPE_VIP, VipFubenFrameExt);
  }

  override Update(): void {
    super.Update();
    this.btnSaodang.visible = Mgr.player.mainPlayer.VIP < vipOfferEndsAtLevel;
  }

  /** Highlights the first run that is left today, or else the button that raises the VIP level. */
  protected override HighlightNextButton(): void {
    const buttons = this.cells.map(({ btnChongzhi }) => btnChongzhi);
    const next = buttons.find(({ visible }) => visible);
    for (const button of buttons) MainButtonLight.SetMainStyle(button, button === next);
    MainButtonLight.SetMainStyle(this.btnSaodang, !next);
  }
}
