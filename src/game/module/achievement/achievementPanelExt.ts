import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { ScrollView } from '#engine/ui/base/scrollView';
import { TabPages } from '#engine/ui/base/tabPages';
import { Q_achievement } from '#game/data/bean/achievements';
import { Mgr } from '#game/main/mgr';
import { AchievementPanel } from '#game/ui/achievement';
import { ShowRows } from '#game/utils/parts';
import { AchievementBtnExt } from './achievementBtnExt';
import type { AchievementMainExt } from './achievementMainExt';
import { overviewCategoryId } from './achievementModMgr';

const categoryPageKey = 2;

/** The achievement window: a page for each category, and an overview. */
export class AchievementPanelExt extends AchievementPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  buttonList: readonly AchievementBtnExt[] = [];
  private _pages!: TabPages;

  override Init(): void {
    super.Init();
    this._pages = new TabPages(this.imgBg2, [
      [overviewCategoryId, null, 'AchievementSelExt'],
      [categoryPageKey, null, 'AchievementMainExt'],
    ]);
    this.InitButton();
  }

  InitButton(): void {
    const categories = Mgr.achievement.AchievementHash().Values();
    const list = new ScrollView(this.imgBg1.width, this.imgBg1.height);
    this.imgBg1.addChild(list);
    this.buttonList = ShowRows(
      list,
      AchievementBtnExt,
      categories,
      (button, subcategories) => button.SetData(subcategories),
      1,
      2,
    );
    for (const button of this.buttonList) button.sbtn1.OnClick(() => this.InitCell(button));
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.achievement.SendReqSendAchievementDataInfoMessage();
    const [overviewButton] = this.buttonList;
    if (overviewButton) this.InitCell(overviewButton);
  }

  InitCell(chosenButton: AchievementBtnExt): void {
    for (const button of this.buttonList)
      button.sbtn1.SetButtonState(button === chosenButton ? STATE_CHECK : STATE_UNCHECK);
    if (chosenButton.type === overviewCategoryId) this._pages.Show(overviewCategoryId);
    else
      this._pages
        .Show<AchievementMainExt>(categoryPageKey)
        .SetData(chosenButton.type, this.GetAchievementIDArr(chosenButton));
  }

  /** Sorts rewards that can be claimed first, and claimed ones last. */
  GetAchievementIDArr({ type }: AchievementBtnExt): number[] {
    const { achievement } = Mgr;
    const OrderOf = (id: number) =>
      achievement.CheckCanGetRaward(id) ? 0 : achievement.rewardAchievementIds.has(id) ? 2 : 1;
    const [rows = []] = achievement.AchievementHash().Get(type) ?? [];
    return rows.map(({ q_id }) => q_id).sort((a, b) => OrderOf(a) - OrderOf(b));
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
