import { Q_achievement } from '#game/data/bean/achievements';
import { Mgr } from '#game/main/mgr';
import { AchievementSel } from '#game/ui/achievement';
import { RotateForever } from '#game/utils/parts';
import { overviewCategoryId } from './achievementModMgr';
import { TitlePreview } from './titlePreview';

/** The overview: the points of all categories, and the next title. */
export class AchievementSelExt extends AchievementSel {
  private _title!: TitlePreview;

  override Init(): void {
    super.Init();
    this._title = new TitlePreview(this.imgChenghao, [this.labCue11, this.btnWenhao]);
    for (const [i, tile] of this._Tiles().entries())
      tile.OnClick(() => {
        const panel = Mgr.uiMgr.GetPanelByType('AchievementPanelExt');
        const button = panel?.buttonList[i + 1];
        if (button) panel.InitCell(button);
      });
  }

  private _Tiles() {
    return [this.btn1, this.btn2, this.btn3, this.btn4, this.btn5, this.btn6, this.btn7, this.btn71];
  }

  override OnShow(): void {
    super.OnShow();
    RotateForever(this.imgLight);
    this.Update();
  }

  override Update(): void {
    this.UpdateAllPoint();
    this.UpdateOtherPoint();
  }

  UpdateAllPoint(): void {
    const points = Mgr.achievement.allAchievementTypeNowPoint;
    const milestones = Q_achievement.GetList().filter(({ q_subfield }) => q_subfield === overviewCategoryId);
    const next = milestones.find(({ q_value }) => q_value > points) ?? milestones.at(-1);
    if (!next) return;
    const shownPoints = Math.min(points, next.q_value);
    this.labCue2.SetHtmlText(`成就达到<font color="#2ed515">${next.q_value}</font>点可获得称号`);
    this.progJindutiao.setPercent((shownPoints / next.q_value) * 100);
    this.labNumber.FormatHtmlText(shownPoints, next.q_value);
    this._title.Show(next.q_title_show);
  }

  UpdateOtherPoint(): void {
    const { achievement } = Mgr;
    const labels = [
      this.labChengzhang,
      this.labDianshu2,
      this.labDianshu3,
      this.labDianshu4,
      this.labDianshu5,
      this.labDianshu6,
      this.labDianshu7,
      this.labDianshu8,
    ];
    const bars = [
      this.progJindutiao1,
      this.progJindutiao2,
      this.progJindutiao3,
      this.progJindutiao4,
      this.progJindutiao5,
      this.progJindutiao6,
      this.progJindutiao7,
      this.progJindutiao8,
    ];
    const totals = achievement.AchievementTypePointHash();
    const categories = totals.Keys().filter((category) => Number(category) !== overviewCategoryId);
    const tiles = this._Tiles();
    for (const [i, label] of labels.entries()) {
      for (const part of [tiles[i], label, bars[i]]) part.visible = i < categories.length;
      const total = totals.Get(categories[i] ?? '') ?? 0;
      const points = achievement.achievementTypeNowPointHash.Get(categories[i] ?? '') ?? 0;
      label.FormatHtmlText(points, total);
      bars[i].setPercent(total && (points / total) * 100);
    }
  }
}
