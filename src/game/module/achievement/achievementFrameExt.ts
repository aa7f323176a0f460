import { JXLAYOUT_B } from '#engine/ui/base/layoutComponent';
import { SoundType } from '#game/base/sound/soundType';
import { Q_achievement } from '#game/data/bean/achievements';
import { Mgr } from '#game/main/mgr';
import { AchievementFrame } from '#game/ui/achievement';
import { call, delay, fadeIn, fadeOut, sequence } from '#platform/action';

const [fading, staying] = [0.3, 3];

/** Tells for a moment what has been achieved, one after the other. */
export class AchievementFrameExt extends AchievementFrame {
  showId = 0;
  private readonly _waiting: number[] = [];

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_B;
    this.layoutCom.layoutOffy = 100;
  }

  override Init(): void {
    super.Init();
    this.OnClick(() => Mgr.uiMgr.ShowPanelByType('AchievementPanelExt').ShowPanelById(this.showId));
  }

  SetData(ids: readonly number[]): void {
    this._waiting.push(...ids);
    if (!this.showId) this._ShowNext();
  }

  /** In the window that lay over it he may have fetched it. */
  LookAgain(): void {
    if (Mgr.achievement.IsNews(this.showId)) return;
    this.imgFrame.stopAllActions();
    this._ShowNext();
  }

  private _ShowNext(): void {
    const next = this._waiting.findIndex(Mgr.achievement.IsNews);
    this.showId = this._waiting[next] ?? 0;
    this._waiting.splice(0, next + 1);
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
        fadeIn(fading),
        delay(staying),
        fadeOut(fading),
        call(() => this._ShowNext()),
      ),
    );
  }

  override OnHide(): void {
    super.OnHide();
    this.imgFrame.stopAllActions();
    this._waiting.length = this.showId = 0;
  }
}
