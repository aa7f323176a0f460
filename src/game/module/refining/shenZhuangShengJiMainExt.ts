import type { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import { ShenZhuangShengJiMain } from '#game/ui/divine';
import { IsShenZhuangCanUpgrade } from './divineChecks';
import { DivinePage, type DivineRecipeOffer } from './divinePage';
import { IsShenZhuang, UpgradeOf } from './divineRules';

/** `type` of `ReqUpOrDismantlrEquipMessage` for upgrading. */
const upgradeType = 0;

/** Forge page (神装升级): upgrades a worn divine piece. */
export class ShenZhuangShengJiMainExt extends DivinePage {
  static override readonly url = ShenZhuangShengJiMain.url;
  protected override readonly _actionName = '升级';

  protected override _RingOptions() {
    return { GetNote: (piece: ItemInfo) => (IsShenZhuangCanUpgrade(piece) ? '可升级' : '') };
  }

  protected override _OfferFor(worn: ItemInfo): DivineRecipeOffer | null {
    const upgrade = UpgradeOf(worn.itemModelId);
    return upgrade && { worn, next: upgrade.next, materials: upgrade.cost ? [upgrade.cost] : [] };
  }

  private get _isDivine(): boolean {
    const { chosenPiece } = this._gearRing;
    return !!chosenPiece && !!IsShenZhuang(chosenPiece.itemModelId);
  }

  protected override _ShowOffer(): void {
    super._ShowOffer();
    this.btnHeCheng.visible = !!this._offer;
    this.imgMaxLv.visible &&= this._isDivine;
  }

  protected override _LevelHint(next: Q_item | undefined): string {
    if (!next) return this._isDivine ? '' : '只有神装可以升级';
    return this._HasLevelFor(next) ? '强化等级会无损保留' : `${next.q_level}级可穿戴`;
  }

  override OnBtnClicked_Hecheng(): void {
    const { chosenPiece } = this._gearRing;
    const upgrade = chosenPiece && UpgradeOf(chosenPiece.itemModelId);
    if (!upgrade) return;
    if (IsShenZhuangCanUpgrade(chosenPiece)) this._forgeStage.PlayHammerStrike();
    Mgr.refining.SendReqUpOrDismantlrEquipMessage(upgradeType, upgrade.next.q_type, [chosenPiece.itemId]);
  }
}
