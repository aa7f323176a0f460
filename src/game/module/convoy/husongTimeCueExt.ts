import { JXLAYOUT_B } from '#engine/ui/base/layoutComponent';
import { Mgr } from '#game/main/mgr';
import { HusongTimeCue } from '#game/ui/escort';
import { TimeUtil } from '#game/utils/timeUtil';

const format = (seconds: number) => TimeUtil.SecondToDHMS2(seconds);

/** How long the cart may take; a tap leads back to it. */
export class HusongTimeCueExt extends HusongTimeCue {
  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_B;
    // Beneath it people talk.
    this.layoutCom.layoutOffy = 112;
    this.isSwallowTouches = false;
  }

  override Init(): void {
    super.Init();
    this.btnHusong.OnClick(() => {
      if (!Mgr.sceneMap.bChangingState) Mgr.convoy.ContinueConvoy();
    });
  }

  /** In dungeons it isn't seen. */
  UpdateTime(seconds: number): void {
    this.labTime.CountTo(Mgr.login.GetServerTime() / 1000 + seconds, { format });
    if (Mgr.zone.IsInZoneMap()) Mgr.uiMgr.HidePanel(this);
    else if (!this.isVisibleInScene) Mgr.uiMgr.ShowPanel(this);
  }
}
