import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { Q_achievement } from '#game/data/bean/achievements';
import { Mgr } from '#game/main/mgr';
import { AchievementPanel } from '#game/ui/achievement';
import { Rows } from '#game/utils/parts';
import { AchievementBtnExt } from './achievementBtnExt';
import type { AchievementMainExt } from './achievementMainExt';
import { overview } from './achievementModMgr';

const chapterPage = 2;

/** Deeds by chapters, and what all of them come to. */
export class AchievementPanelExt extends AchievementPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  buttonList: readonly AchievementBtnExt[] = [];
  private _pages!: TabPages;

  override Init(): void {
    super.Init();
    this._pages = new TabPages(this.imgBg2, [
      [overview, null, 'AchievementSelExt'],
      [chapterPage, null, 'AchievementMainExt'],
    ]);
    this.InitButton();
  }

  InitButton(): void {
    const chapters = Mgr.achievement.AchievementHash().Values();
    this.buttonList = Rows(this.imgBg1, AchievementBtnExt, chapters, (button, parts) => button.SetData(parts), 1, 2);
    for (const button of this.buttonList) button.sbtn1.OnClick(() => this.InitCell(button));
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.achievement.SendReqSendAchievementDataInfoMessage();
    if (!this.isKept) this.InitCell(this.buttonList[0]);
  }

  InitCell(chosen: AchievementBtnExt): void {
    for (const button of this.buttonList) button.sbtn1.SetButtonState(button === chosen ? STATE_CHECK : STATE_UNCHECK);
    if (chosen.type === overview) this._pages.Show(overview);
    else this._pages.Show<AchievementMainExt>(chapterPage).SetData(chosen.type, this.GetAchievementIDArr(chosen));
  }

  /** What can be fetched comes first, and last what has been. */
  GetAchievementIDArr({ type }: AchievementBtnExt): number[] {
    const { achievement } = Mgr;
    const PlaceOf = (id: number) =>
      achievement.CheckCanGetRaward(id) ? 0 : achievement.rewardAchievementIds.has(id) ? 2 : 1;
    const [rows = []] = achievement.AchievementHash().Get(type) ?? [];
    return rows.map(({ q_id }) => q_id).sort((a, b) => PlaceOf(a) - PlaceOf(b));
  }

  ShowPanelById(id: number): void {
    const row = Q_achievement.Get(id);
    const button = this.buttonList.find(({ type }) => type === row?.q_subfield);
    if (button) this.InitCell(button);
  }

  override Update(): void {
    this._pages.page?.Update();
  }
}
