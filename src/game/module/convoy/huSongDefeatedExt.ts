import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import { HuSongDefeated } from '#game/ui/escort';

/** The result of an escort that ran out of time. It doesn't count as one of today's escorts. */
export class HuSongDefeatedExt extends HuSongDefeated {
  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override get backControl() {
    return this.btnCancel;
  }

  override Init(): void {
    super.Init();
    this.btnCancel.OnClick(() => Mgr.uiMgr.HidePanel(this));
    this.btnConfirm.OnClick(() => {
      Mgr.uiMgr.HidePanel(this);
      Mgr.activeMark.JoinEvent(EnumZoneActiveType.TYPE_HUSONG);
    });
  }

  SetTimes(escortsLeft: number): void {
    this.lab1.FormatHtmlText(escortsLeft);
  }
}
