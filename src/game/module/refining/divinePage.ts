import type { Q_item } from '#game/data/bean/items';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import { ShenZhuangDaZao } from '#game/ui/divine';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import type { ItemAmount } from './divineRules';
import { ForgeStage, ItemKey } from './forgeStage';
import { GearRing, type GearRingOptions } from './gearRing';
import { ShowMaterials } from './materialCells';
import type { ResStrengthenResultMessage } from './refiningMessages';
import { ShowUpgradeGains } from './upgradeGains';

/** The next divine piece for a slot, and its materials. */
export interface DivineRecipeOffer {
  /** The piece that it replaces, if the slot isn't empty. */
  worn: ItemInfo | null;
  next: Q_item;
  materials: readonly ItemAmount[];
}

/**
 * Base class of the pages that make or upgrade divine gear: a ring of worn pieces, the next piece for the chosen one,
 * and the button that makes it.
 */
export abstract class DivinePage extends ShenZhuangDaZao {
  protected _gearRing!: GearRing;
  protected _forgeStage!: ForgeStage;

  /** What the page does, in two Chinese characters for its notices. */
  protected abstract readonly _actionName: string;
  /** What the page says if no slot has a piece. */
  protected readonly _emptyText: string = '还没有穿戴装备';
  protected abstract _RingOptions(): Omit<GearRingOptions, 'OnPieceChosen'>;
  protected abstract _OfferFor(piece: ItemInfo): DivineRecipeOffer | null;
  protected abstract _LevelHint(next: Q_item | undefined): string;
  abstract OnBtnClicked_Hecheng(): void;

  override Init(): void {
    super.Init();
    this._forgeStage = new ForgeStage(this);
    this._gearRing = new GearRing(this, { ...this._RingOptions(), OnPieceChosen: () => this._ShowOffer() });
    this.btnHeCheng.OnClick(() => this.OnBtnClicked_Hecheng());
    GameEventMgr.AddEventListener(this, EnumEventType.GAME_REFINING_RESULT, this._OnResult);
  }

  override OnShow(): void {
    super.OnShow();
    this._gearRing.SetAnimated(true);
    this._forgeStage.StartEffects();
    MainButtonLight.ShowLight(this.btnHeCheng);
  }

  override OnHide(): void {
    super.OnHide();
    this._gearRing.SetAnimated(false);
    this._forgeStage.StopEffects();
    MainButtonLight.HideLight(this.btnHeCheng);
  }

  SetData(itemType?: number): void {
    this._gearRing.Update(itemType);
  }

  override Update(): void {
    this.SetData();
  }

  protected get _offer(): DivineRecipeOffer | null {
    const { chosenPiece } = this._gearRing;
    return chosenPiece && this._OfferFor(chosenPiece);
  }

  protected _ShowOffer(): void {
    const { chosenPiece } = this._gearRing;
    const offer = this._offer;
    this.labName.SetText(chosenPiece ? ItemUtil.GetItemName(chosenPiece.itemModelId) : this._emptyText);
    this._forgeStage.SetItem(chosenPiece);
    this.imgDi2.visible = !!offer;
    this.imgMaxLv.visible = !!chosenPiece && !offer;
    this.labLevel.SetText(this._LevelHint(offer?.next));
    if (!offer) return;
    const { worn, next, materials } = offer;
    this.labBefore.SetText(worn ? ItemUtil.GetItemName(worn.itemModelId) : '未穿戴');
    this.labAfter.SetText(ItemUtil.GetItemName(next.q_id));
    ShowUpgradeGains(this, worn?.itemModelId ?? null, next.q_id, worn?.strenthenLv);
    ShowMaterials(this, materials);
  }

  protected _HasLevelFor({ q_level }: Q_item): boolean {
    return Mgr.player.mainPlayer.attributeData.level >= q_level;
  }

  private _OnResult({ suc, itemInfo: { itemModelId: model } }: ResStrengthenResultMessage): void {
    this.UpdateSoon();
    if (!this.isVisibleInScene) return;
    const key = ItemKey(model);
    if (suc) this._forgeStage.ShowSuccess(`${this._actionName}成功`, { subject: key });
    else this._forgeStage.ShowFailure(`${this._actionName}失败`, key);
  }
}
