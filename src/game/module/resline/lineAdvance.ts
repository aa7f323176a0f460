import { RefreshWhileVisible } from '#engine/ui/base/refreshWhileVisible';
import { EnumMoney } from '#game/data/attributeIds';
import { Mgr } from '#game/main/mgr';
import { ItemTexts } from '#game/utils/itemTexts';
import { LineMaterialOf } from './lineSteps';
import type { SubReslineMgr } from './subReslineMgr';

/** `autoUp` of `ReqReslineStratumUpToGameMessage`. */
const buyMissingMode = 1;
const manyTriesMode = 2;

/** Returns how many tries one tap makes: many for a line of high rank if there is enough material, otherwise one. */
export function TriesPerTap(line: SubReslineMgr): number {
  const { backpack } = Mgr;
  const row = line.row!;
  const ownedCount = backpack.GetOwnedAmount(LineMaterialOf(row, (model) => backpack.GetOwnedAmount(model)));
  const maxTries = backpack.GetSuperUpNum();
  return line.GetLayer() >= backpack.GetSuperUpLayer() && ownedCount >= row.q_up_item_num * maxTries ? maxTries : 1;
}

/**
 * Tries to advance a growth line, many times at once where that is possible. Returns false if the player's level is too
 * low, at the last rank, or if the material is missing and wasn't bought: then automatic tries end.
 */
export function AdvanceLine(line: SubReslineMgr, isAutoBuying: boolean): boolean {
  const { row } = line;
  if (!row) return false;
  const { q_up_item_num: neededCount, q_up_figure_level: requiredLevel } = row;
  const { tips, backpack, player } = Mgr;
  const ownedCount = backpack.GetOwnedAmount(LineMaterialOf(row, (model) => backpack.GetOwnedAmount(model)));
  const isLevelTooLow = requiredLevel > player.mainPlayer.attributeData.level;
  if (isLevelTooLow || row.q_ismax) {
    tips.ShowNotice(isLevelTooLow ? `需求等级：${requiredLevel}` : '最高阶了，无法继续进阶');
    return false;
  }
  if (ownedCount >= neededCount)
    line.SendReqReslineStratumUpToGameMessage(0, TriesPerTap(line) > 1 ? manyTriesMode : 0);
  else if (isAutoBuying) return BuyMaterialAndAdvance(line, neededCount - ownedCount);
  else {
    tips.ShowNotice(`进阶失败，还需要${neededCount - ownedCount}个${ItemTexts.GetItemName(row.q_up_item_id)}`);
    return false;
  }
  return true;
}

function BuyMaterialAndAdvance(line: SubReslineMgr, missingCount: number): boolean {
  const currency = line.CurrencyFor(missingCount);
  const [, price] = line.materialPrices.find(([currency]) => currency === EnumMoney.GOLD) ?? [];
  if (currency) line.SendReqReslineStratumUpToGameMessage(currency, buyMissingMode);
  else if (!price) Mgr.tips.ShowNotice('老板儿说不卖这个东西!!!');
  else {
    const name = ItemTexts.GetItemName(line.row!.q_up_item_id);
    const cue = Mgr.uiMgr.ShowPanelByType('RechargeCueExt');
    cue.SetData({ price, name }, missingCount);
    // The cue stays open while the player recharges, and closes when there is enough gold.
    RefreshWhileVisible(cue, () => {
      if (line.CurrencyFor(missingCount)) Mgr.uiMgr.HidePanel(cue);
    });
  }
  return currency !== 0;
}
