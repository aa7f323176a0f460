import type { MUIGrid } from '#engine/ui/base/grid';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import { ScrollDirection, ScrollView } from '#engine/ui/base/scrollView';
import { ShowShares } from '#game/module/monster/damageShares';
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
    rewards = new TaskRewardsGridCon();
    list!: ScrollView;

    /** The tracker passes arguments to each pane. */
    constructor(..._places: any[]) {
      super();
    }

    override Init(): void {
      super.Init();
      this.gridAward.visible = false;
      for (const label of this.ranks) label.visible = false;
    }

    get ranks(): MUILabel[] {
      return [this.labOne, this.labTwo, this.labThree];
    }

    /** Adds a list that scrolls horizontally. */
    AddRewardList(place: MUIImage): void {
      this.list = new ScrollView(place.width, place.height);
      this.list.SetDirection(ScrollDirection.Horizontal);
      this.list.addChild(this.rewards);
      place.addChild(this.list);
    }

    /** Pixels from one cell to the next. */
    get step(): number {
      return this.gridAward.uiWidth + cellGapPx;
    }

    InitGird(...texts: (string | null | undefined)[]): void {
      const items = texts.flatMap((text) => ItemUtil.ParseReward(text));
      this.rewards.ShowRow(items, this.gridAward, cellGapPx, false);
      this.rewards.setPosition(0, 0);
      this.list.SetInnerSize(Math.max(this.list.width, items.length * this.step), this.list.height);
    }

    UpdateView(): void {}

    RefreshRanking(message: ResBossDamageInfosToClientMessage): void {
      ShowShares(this.ranks, message);
    }
  };
