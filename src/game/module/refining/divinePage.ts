import { Q_item } from '#game/data/bean/items';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import { ShenZhuangDaZao } from '#game/ui/divine';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { Anvil, SubjectOf } from './anvil';
import { GetItemForgeCondition } from './composeRules';
import { DivineRecipe } from './divineChecks';
import type { Price } from './divineRules';
import { ShowGains } from './gains';
import type { ResStrengthenResultMessage } from './refiningMessages';
import { ShowNeeds } from './wish';
import { type RingPage, WornRing } from './wornRing';

/** A better piece than the one that is worn, if any is, and what it takes. */
export interface Wish {
  worn: ItemInfo | null;
  next: Q_item;
  needs: readonly Price[];
}

/** What the pages of divine gear share: a place, the better piece for it, and the button that makes it. */
export abstract class DivinePage extends ShenZhuangDaZao {
  protected _ring!: WornRing;
  protected _anvil!: Anvil;

  /** What is done here, in two words. */
  protected abstract readonly _work: string;
  protected abstract _RingPage(): Omit<RingPage, 'Chosen'>;
  protected abstract _WishOf(piece: ItemInfo): Wish | null;
  protected abstract _HintOf(next: Q_item | undefined): string;
  abstract OnBtnClicked_Hecheng(): void;

  override Init(): void {
    super.Init();
    this._anvil = new Anvil(this);
    this._ring = new WornRing(this, { ...this._RingPage(), Chosen: () => this._ShowWish() });
    this.btnHeCheng.OnClick(() => this.OnBtnClicked_Hecheng());
    GameEventMgr.AddEventListener(this, EnumEventType.GAME_REFINING_RESULT, this._Made);
  }

  override OnShow(): void {
    super.OnShow();
    this._ring.Move(true);
    this._anvil.Light();
    MainButtonLight.ShowLight(this.btnHeCheng);
  }

  override OnHide(): void {
    super.OnHide();
    this._ring.Move(false);
    this._anvil.Quench();
    MainButtonLight.HideLight(this.btnHeCheng);
  }

  SetData(itemType?: number): void {
    this._ring.Update(itemType);
  }

  override Update(): void {
    this.SetData();
  }

  protected get _wish(): Wish | null {
    const { chosen } = this._ring;
    return chosen && this._WishOf(chosen);
  }

  /** Made anew, for the place of a piece. */
  protected _DivineFor({ itemModelId }: ItemInfo): Wish | null {
    const place = Q_item.Get(itemModelId)!.q_kind;
    const recipe = DivineRecipe(this._ring.itemType, place);
    const next = recipe && Q_item.Get(recipe.q_item_id);
    if (!next) return null;
    const needs = [...GetItemForgeCondition(recipe)].map(([model, num]) => ({ model, num }));
    return { worn: Mgr.equip.GetEquipByType(this._ring.itemType, place), next, needs };
  }

  protected _ShowWish(): void {
    const { chosen } = this._ring;
    const wish = this._wish;
    this.labName.SetText(chosen ? ItemUtil.GetItemName(chosen.itemModelId) : '还没有穿戴装备');
    this._anvil.Lay(chosen);
    this.imgDi2.visible = !!wish;
    this.imgMaxLv.visible = !!chosen && !wish;
    this.labLevel.SetText(this._HintOf(wish?.next));
    if (!wish) return;
    const { worn, next, needs } = wish;
    this.labBefore.SetText(worn ? ItemUtil.GetItemName(worn.itemModelId) : '未穿戴');
    this.labAfter.SetText(ItemUtil.GetItemName(next.q_id));
    ShowGains(this, worn?.itemModelId ?? null, next.q_id, worn?.strenthenLv);
    ShowNeeds(this, needs);
  }

  protected _IsReadyFor({ q_level }: Q_item): boolean {
    return Mgr.player.mainPlayer.attributeData.level >= q_level;
  }

  private _Made({ suc, itemInfo: { itemModelId: model } }: ResStrengthenResultMessage): void {
    this.UpdateSoon();
    if (!this.isVisibleInScene) return;
    // A better piece is put on at once, so that the page doesn't offer to make it again.
    const made = Mgr.backpack.GetItems().find((item) => item.itemModelId === model && Mgr.backpack.IsBetter(item));
    if (suc && made) Mgr.equip.SendWearEquipMessage(made.itemId!);
    const subject = SubjectOf(model);
    if (suc) this._anvil.Succeed(`${this._work}成功`, { subject });
    else this._anvil.Fail(`${this._work}失败`, subject);
  }
}
