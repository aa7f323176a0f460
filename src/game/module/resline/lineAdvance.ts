import { RefreshWhileVisible } from '#engine/ui/base/refreshWhileVisible';
import { EnumMoney } from '#game/data/attributeIds';
import { Mgr } from '#game/main/mgr';
import { ItemTexts } from '#game/utils/itemTexts';
import { MaterialOf } from './lineSteps';
import type { SubReslineMgr } from './subReslineMgr';

const [buying, great] = [1, 2];

/** Who has come far and has plenty feeds it many times with one tap. */
export function TriesAtOnce(line: SubReslineMgr): number {
  const { backpack } = Mgr;
  const row = line.row!;
  const held = backpack.GetOwned(MaterialOf(row, (model) => backpack.GetOwned(model)));
  const most = backpack.GetSuperUpNum();
  return line.GetLayer() >= backpack.GetSuperUpLayer() && held >= row.q_up_item_num * most ? most : 1;
}

/** Feeds the line once, or many times at once where that is possible; false once there is nothing more to feed it. */
export function Advance(line: SubReslineMgr, isBuying: boolean): boolean {
  const { row } = line;
  if (!row) return false;
  const { q_up_item_num: need, q_up_figure_level: level } = row;
  const { tips, backpack, player } = Mgr;
  const held = backpack.GetOwned(MaterialOf(row, (model) => backpack.GetOwned(model)));
  if (level > player.mainPlayer.attributeData.level) tips.ShowNotice(`需求等级：${level}`);
  else if (row.q_ismax) tips.ShowNotice('最高阶了，无法继续进阶');
  else if (held >= need) line.SendReqReslineStratumUpToGameMessage(0, TriesAtOnce(line) > 1 ? great : 0);
  else if (isBuying) return Buy(line, need - held);
  else {
    tips.ShowNotice(`进阶失败，还需要${need - held}个${ItemTexts.GetItemName(row.q_up_item_id)}`);
    return false;
  }
  return true;
}

function Buy(line: SubReslineMgr, missing: number): boolean {
  const money = line.MoneyFor(missing);
  const [, price] = line.prices.find(([one]) => one === EnumMoney.GOLD) ?? [];
  if (money) line.SendReqReslineStratumUpToGameMessage(money, buying);
  else if (!price) Mgr.tips.ShowNotice('老板儿说不卖这个东西!!!');
  else {
    const name = ItemTexts.GetItemName(line.row!.q_up_item_id);
    const cue = Mgr.uiMgr.ShowPanelByType('RechargeCueExt');
    cue.SetData({ price, name }, missing);
    // It stays while he recharges, and asks for nothing when he comes back with it.
    RefreshWhileVisible(cue, () => {
      if (line.MoneyFor(missing)) Mgr.uiMgr.HidePanel(cue);
    });
  }
  return money !== 0;
}
