import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { TipsEnum } from '#game/module/tips/tipsEnum';
import { ItemUtil } from '#game/utils/itemUtil';
import { IsItemComposableWithConfig } from './composeChecks';
import { DivineRecipe, IsWorthMaking } from './divineChecks';
import { DivinePage, type Wish } from './divinePage';

/** The divine piece of each place, against what is worn there now. */
export class ShenZhuangDaZaoExt extends DivinePage {
  protected override readonly _work = '打造';

  protected override _RingPage() {
    return {
      PieceIn: (itemType: number, place: number) => {
        const recipe = DivineRecipe(itemType, place);
        return recipe ? new ItemInfo({ itemModelId: recipe.q_item_id }) : null;
      },
      NoteOf: (piece: ItemInfo) => (IsWorthMaking(this._RecipeOf(piece)) ? '可打造' : ''),
    };
  }

  private _RecipeOf({ itemModelId }: ItemInfo) {
    return DivineRecipe(this._ring.itemType, Q_item.Get(itemModelId)!.q_kind);
  }

  protected override _WishOf(piece: ItemInfo): Wish | null {
    return this._DivineFor(piece);
  }

  protected override _HintOf(next: Q_item | undefined): string {
    return !next || this._IsReadyFor(next) ? '' : `${next.q_level}级可穿戴`;
  }

  override OnBtnClicked_Hecheng(): void {
    const recipe = this._ring.chosen && this._RecipeOf(this._ring.chosen);
    if (!recipe) return;
    if (!IsItemComposableWithConfig(recipe)) {
      Mgr.tips.ShowNotice('材料不足！');
      return;
    }
    const Make = () => {
      this._anvil.Strike();
      Mgr.refining.SendReqComposeGodEquipMessage(0, recipe.q_item_id, 1, []);
    };
    const isBetter = ItemUtil.GetFightPowerFromCurrent({ itemModelId: recipe.q_item_id }) > 0;
    // He is about to put it on, or will be when he is strong enough.
    const isMade = Mgr.backpack.GetOwned(recipe.q_item_id) > 0;
    const doubt = isBetter ? isMade && '背包里已有一件' : '身上这件并不比它差';
    if (doubt) Mgr.tips.alert.Show(`${doubt}，仍要打造吗？`, TipsEnum.BUTTON_SURE_AND_FALSE, { _onFunc: Make });
    else Make();
  }
}
