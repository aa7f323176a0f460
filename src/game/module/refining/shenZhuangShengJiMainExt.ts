import type { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import { ShenZhuangShengJiMain } from '#game/ui/divine';
import { ItemUtil } from '#game/utils/itemUtil';
import { IsShenZhuangCanUpgrade } from './divineChecks';
import { DivinePage, type DivineRecipeOffer } from './divinePage';
import { IsShenZhuang, UpgradeOf } from './divineRules';
import { DuanzaoTypeEnum } from './forgePages';

/** `type` of `ReqUpOrDismantlrEquipMessage` for upgrading. */
const upgradeType = 0;

/**
 * Forge page (神装升级): upgrades a worn divine piece. For other pieces it shows the divine piece that can be made
 * first, if that is better.
 */
export class ShenZhuangShengJiMainExt extends DivinePage {
  override sJsonUrl: string | undefined = ShenZhuangShengJiMain.url;
  protected override readonly _actionName = '升级';

  protected override _RingOptions() {
    return { GetNote: (piece: ItemInfo) => (IsShenZhuangCanUpgrade(piece) ? '可升级' : '') };
  }

  protected override _OfferFor(worn: ItemInfo): DivineRecipeOffer | null {
    if (!IsShenZhuang(worn.itemModelId)) {
      const offer = this._OfferToMake(worn);
      return offer && ItemUtil.GetFightPowerFromCurrent({ itemModelId: offer.next.q_id }) > 0 ? offer : null;
    }
    const upgrade = UpgradeOf(worn.itemModelId);
    return upgrade && { worn, next: upgrade.next, materials: [upgrade.cost] };
  }

  private get _isDivine(): boolean {
    const { chosenPiece } = this._gearRing;
    return !!chosenPiece && !!IsShenZhuang(chosenPiece.itemModelId);
  }

  protected override _ShowOffer(): void {
    super._ShowOffer();
    this.btnHeCheng.visible = !this._gearRing.chosenPiece || !!this._offer;
    this.btnHeCheng.SetTitleText(this._isDivine ? '合 成' : '去打造');
  }

  protected override _LevelHint(next: Q_item | undefined): string {
    if (!next && this._gearRing.chosenPiece) return '';
    if (!next || !this._isDivine) return '只有神装可以升级，先去打造一件吧';
    return this._HasLevelFor(next) ? '强化等级会无损保留' : `${next.q_level}级可穿戴`;
  }

  override OnBtnClicked_Hecheng(): void {
    const { chosenPiece } = this._gearRing;
    const upgrade = chosenPiece && UpgradeOf(chosenPiece.itemModelId);
    if (!upgrade) {
      Mgr.uiMgr.GetPanelByType('ShenZhuangPanelExt')?.ChangePanel(DuanzaoTypeEnum.EQUIP_GORGE);
      return;
    }
    if (IsShenZhuangCanUpgrade(chosenPiece)) this._forgeStage.PlayHammerStrike();
    Mgr.refining.SendReqUpOrDismantlrEquipMessage(upgradeType, upgrade.next.q_type, [chosenPiece.itemId]);
  }
}
