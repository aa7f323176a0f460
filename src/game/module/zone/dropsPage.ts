import type { MUIGrid } from '#engine/ui/base/grid';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import { ScrollDirection, ScrollView } from '#engine/ui/base/scrollView';
import { ShowDamageShares } from '#game/module/monster/damageShares';
import type { ResBossDamageInfosToClientMessage } from '#game/module/monster/monsterMessages';
import { ItemUtil } from '#game/utils/itemUtil';
import { TaskRewardsGridCon } from './taskRewardsGridCon';

interface DropsView extends MUIPanel {
  gridAward: MUIGrid;
  labOne: MUILabel;
  labTwo: MUILabel;
  labThree: MUILabel;
}

const cellGapPx = 4;

/** Base class of the tracker's reward pages with drops and the damage ranking. */
export const DropsPage = <View extends new (...args: any[]) => DropsView>(View: View) =>
  class extends View {
    rewardRow = new TaskRewardsGridCon();
    rewardList!: ScrollView;

    /** The tracker passes arguments to each pane. */
    constructor(..._places: any[]) {
      super();
    }

    override Init(): void {
      super.Init();
      this.gridAward.visible = false;
      for (const label of this.rankLabels) label.visible = false;
    }

    get rankLabels(): MUILabel[] {
      return [this.labOne, this.labTwo, this.labThree];
    }

    /** Adds a list that scrolls horizontally. */
    AddRewardList(place: MUIImage): void {
      this.rewardList = new ScrollView(place.width, place.height);
      this.rewardList.SetDirection(ScrollDirection.Horizontal);
      this.rewardList.addChild(this.rewardRow);
      place.addChild(this.rewardList);
    }

    /** Pixels from one cell to the next. */
    get cellPitchPx(): number {
      return this.gridAward.uiWidth + cellGapPx;
    }

    InitGird(...texts: (string | null | undefined)[]): void {
      const items = texts.flatMap((text) => ItemUtil.ParseReward(text));
      this.rewardRow.ShowRow(items, this.gridAward, cellGapPx, false);
      this.rewardRow.setPosition(0, 0);
      this.rewardList.SetInnerSize(
        Math.max(this.rewardList.width, items.length * this.cellPitchPx),
        this.rewardList.height,
      );
    }

    UpdateView(): void {}

    RefreshRanking(message: ResBossDamageInfosToClientMessage): void {
      ShowDamageShares(this.rankLabels, message);
    }
  };
