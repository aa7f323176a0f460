import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { TipsEnum } from '#game/module/tips/tipsEnum';
import { ItemUtil } from '#game/utils/itemUtil';
import { IsItemComposableWithConfig } from './composeChecks';
import { GetItemForgeCondition } from './composeRules';
import { FindDivineRecipe, IsWorthMaking } from './divineChecks';
import { DivinePage, type DivineRecipeOffer } from './divinePage';

/** Forge page (神装打造): the divine piece for each slot, compared with the worn one. */
export class ShenZhuangDaZaoExt extends DivinePage {
  protected override readonly _actionName = '打造';
  protected override readonly _emptyText = '???';

  protected override _RingOptions() {
    return {
      GetShownPiece: (itemType: number, slot: number) => {
        const recipe = FindDivineRecipe(itemType, slot);
        return recipe ? new ItemInfo({ itemModelId: recipe.q_item_id }) : null;
      },
      GetNote: (piece: ItemInfo) => (IsWorthMaking(this._RecipeFor(piece)) ? '可打造' : ''),
    };
  }

  private _RecipeFor({ itemModelId }: ItemInfo) {
    return FindDivineRecipe(this._gearRing.itemType, Q_item.Get(itemModelId)!.q_kind);
  }

  protected override _OfferFor(piece: ItemInfo): DivineRecipeOffer | null {
    const recipe = this._RecipeFor(piece);
    const next = recipe && Q_item.Get(recipe.q_item_id);
    if (!next) return null;
    const materials = [...GetItemForgeCondition(recipe)].map(([model, num]) => ({ model, num }));
    return { worn: Mgr.equip.GetEquipByType(this._gearRing.itemType, next.q_kind), next, materials };
  }

  protected override _LevelHint(next: Q_item | undefined): string {
    return !next || this._HasLevelFor(next) ? '' : `${next.q_level}级可穿戴`;
  }

  override OnBtnClicked_Hecheng(): void {
    const recipe = this._gearRing.chosenPiece && this._RecipeFor(this._gearRing.chosenPiece);
    if (!recipe) return;
    if (!IsItemComposableWithConfig(recipe)) {
      Mgr.tips.ShowNotice('材料不足！');
      return;
    }
    const makePiece = () => {
      this._forgeStage.PlayHammerStrike();
      Mgr.refining.SendReqComposeGodEquipMessage(0, recipe.q_item_id, 1, []);
    };
    const isBetter = ItemUtil.GetFightPowerFromCurrent({ itemModelId: recipe.q_item_id }) > 0;
    // A better piece in the bag is about to be put on, or waits for the player's level.
    const isInBag = Mgr.backpack.GetOwnedAmount(recipe.q_item_id) > 0;
    const warning = isBetter ? isInBag && '背包里已有一件' : '身上这件并不比它差';
    if (warning)
      Mgr.tips.alert.Show(`${warning}，仍要打造吗？`, TipsEnum.BUTTON_SURE_AND_FALSE, { _onFunc: makePiece });
    else makePiece();
  }
}
