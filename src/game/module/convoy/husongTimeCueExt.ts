import { JXLAYOUT_B } from '#engine/ui/base/layoutComponent';
import { Mgr } from '#game/main/mgr';
import { HusongTimeCue } from '#game/ui/escort';
import { TimeUtil } from '#game/utils/timeUtil';

const formatTime = (seconds: number) => TimeUtil.SecondToDHMS2(seconds);

/** The time that the escort has left. A tap leads back to the cart. */
export class HusongTimeCueExt extends HusongTimeCue {
  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_B;
    // Below the place of dialogues.
    this.layoutCom.layoutOffy = 112;
    this.isSwallowTouches = false;
  }

  override Init(): void {
    super.Init();
    this.btnHusong.OnClick(() => {
      if (!Mgr.sceneMap.bChangingState) Mgr.convoy.ContinueConvoy();
    });
  }

  /** Hidden in dungeons. */
  UpdateTime(seconds: number): void {
    this.labTime.CountTo(Mgr.login.GetServerTime() / 1000 + seconds, { format: formatTime });
    if (Mgr.zone.IsInZoneMap()) Mgr.uiMgr.HidePanel(this);
    else if (!this.isVisibleInScene) Mgr.uiMgr.ShowPanel(this);
  }
}
