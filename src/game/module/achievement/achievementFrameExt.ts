import { JXLAYOUT_B } from '#engine/ui/base/layoutComponent';
import { SoundType } from '#game/base/sound/soundType';
import { Q_achievement } from '#game/data/bean/achievements';
import { Mgr } from '#game/main/mgr';
import { AchievementFrame } from '#game/ui/achievement';
import { call, delay, fadeIn, fadeOut, sequence } from '#platform/action';

const fadeSeconds = 0.3;
const announcementSeconds = 3;

/** A strip that announces new achievements for some seconds each, one after the other. */
export class AchievementFrameExt extends AchievementFrame {
  showId = 0;
  private readonly _waitingIds: number[] = [];

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_B;
    this.layoutCom.layoutOffy = 100;
    this.z = -1;
  }

  override Init(): void {
    super.Init();
    this.OnClick(() => Mgr.uiMgr.ShowPanelByType('AchievementPanelExt').ShowPanelById(this.showId));
  }

  SetData(ids: readonly number[]): void {
    this._waitingIds.push(...ids.filter((id) => Q_achievement.Get(id)));
    if (!this.showId) this._ShowNext();
  }

  private _ShowNext(): void {
    this.showId = this._waitingIds.shift() ?? 0;
    const row = Q_achievement.Get(this.showId);
    if (!row) {
      Mgr.uiMgr.HidePanel(this);
      return;
    }
    this.labTask.FormatHtmlText(row.q_name);
    this.labNumber.FormatHtmlText(row.q_num || row.q_value);
    Mgr.gameSoundMgr.PlaySound('stamp', SoundType.UI);
    this.imgFrame.opacity = 0;
    this.imgFrame.runAction(
      sequence(
        fadeIn(fadeSeconds),
        delay(announcementSeconds),
        fadeOut(fadeSeconds),
        call(() => this._ShowNext()),
      ),
    );
  }

  override OnHide(): void {
    super.OnHide();
    this.imgFrame.stopAllActions();
    this._waitingIds.length = this.showId = 0;
  }
}
