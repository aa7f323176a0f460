import { Q_item } from '#game/data/bean/items';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { ShenZhuangDaZao } from '#game/ui/divine';
import { ItemUtil } from '#game/utils/itemUtil';
import { Warmth } from '#game/utils/warmth';
import { Anvil } from './anvil';
import { IsItemComposableWithConfig } from './composeChecks';
import { GetItemForgeCondition } from './composeRules';
import { DivineRecipe, IsWorthMaking } from './divineChecks';
import { ShowGains } from './gains';
import type { ResStrengthenResultMessage } from './refiningMessages';
import { ShowNeeds } from './wish';
import { WornRing } from './wornRing';

/** The divine piece of each place, against what is worn there now. */
export class ShenZhuangDaZaoExt extends ShenZhuangDaZao {
  private _ring!: WornRing;
  private _anvil!: Anvil;

  override Init(): void {
    super.Init();
    this._anvil = new Anvil(this);
    this._ring = new WornRing(this, {
      PieceIn: (itemType, place) => {
        const recipe = DivineRecipe(itemType, place);
        return recipe ? new ItemInfo({ itemModelId: recipe.q_item_id }) : null;
      },
      NoteOf: (piece) => (IsWorthMaking(this._RecipeOf(piece)) ? '可打造' : ''),
      Chosen: () => this._ShowWish(),
    });
    this.btnHeCheng.OnClick(() => this._Make());
    for (const type of [EnumEventType.GAME_GOODS_CHANGED, EnumEventType.GAME_EQUIP_CHANGED])
      GameEventMgr.AddEventListener(this, type, () => this.UpdateSoon());
    GameEventMgr.AddEventListener(this, EnumEventType.GAME_REFINING_RESULT, this._Made);
  }

  override OnShow(): void {
    super.OnShow();
    this._ring.Move(true);
    this._anvil.Light();
    Warmth.Light(this.btnHeCheng);
  }

  override OnHide(): void {
    super.OnHide();
    this._ring.Move(false);
    this._anvil.Quench();
    Warmth.Quench(this.btnHeCheng);
  }

  SetData(itemType?: number): void {
    this._ring.Update(itemType);
  }

  override Update(): void {
    this.SetData();
  }

  private _RecipeOf({ itemModelId }: ItemInfo) {
    return DivineRecipe(this._ring.itemType, Q_item.Get(itemModelId)!.q_kind);
  }

  private _ShowWish(): void {
    const piece = this._ring.chosen;
    const model = Q_item.Get(piece?.itemModelId ?? 0);
    if (!piece || !model) return;
    const worn = Mgr.equip.GetEquipByType(model.q_type, model.q_kind);
    this.labName.SetText(ItemUtil.GetItemName(model.q_id));
    this._anvil.Lay(piece);
    this.labBefore.SetText(worn ? ItemUtil.GetItemName(worn.itemModelId) : '未穿戴');
    this.labAfter.SetText(ItemUtil.GetItemName(model.q_id));
    ShowGains(this, worn?.itemModelId ?? null, model.q_id, worn?.strenthenLv);
    ShowNeeds(
      this,
      [...GetItemForgeCondition(this._RecipeOf(piece))].map(([item, num]) => ({ model: item, num })),
    );
    const isReady = Mgr.player.mainPlayer.attributeData.level >= model.q_level;
    this.labLevel.SetText(isReady ? '' : `${model.q_level}级可穿戴`);
  }

  private _Make(): void {
    const recipe = this._ring.chosen && this._RecipeOf(this._ring.chosen);
    if (!recipe) return;
    if (!IsItemComposableWithConfig(recipe)) {
      Mgr.tips.ShowNotice('材料不足！');
      return;
    }
    this._anvil.Strike();
    Mgr.refining.SendReqComposeGodEquipMessage(0, recipe.q_item_id, 1, []);
  }

  private _Made({ suc }: ResStrengthenResultMessage): void {
    if (!this.isVisibleInScene) return;
    if (suc) this._anvil.Succeed('打造成功');
    else this._anvil.Fail('打造失败');
  }
}
