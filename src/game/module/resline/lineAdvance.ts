import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { MaterialOf, RowOf } from './lineSteps';
import type { SubReslineMgr } from './subReslineMgr';

/** Feeds the line once, or many times at once where that is possible; says whether there was enough for it. */
export function Advance(line: SubReslineMgr, isBuying: boolean): boolean {
  const row = RowOf(line.type, line.step);
  if (!row) return false;
  const { q_up_item_num: need, q_up_figure_level: level } = row;
  const CountOf = (model: number) => Mgr.backpack.GetItemNumber(model);
  const held = CountOf(MaterialOf(row, CountOf));
  const isGreat = line.GetLayer() >= Mgr.backpack.GetSuperUpLayer() && held >= need * Mgr.backpack.GetSuperUpNum();
  if (level > Mgr.player.mainPlayer.attributeData.level) Mgr.tips.ShowNotice(`需求等级：${level}`);
  else if (row.q_ismax) Mgr.tips.ShowNotice('最高阶了，无法继续进阶');
  else if (held >= need) line.SendReqReslineStratumUpToGameMessage(0, isGreat ? 2 : 0);
  else {
    const name = Q_item.Get(row.q_up_item_id)?.q_name ?? '未知物品';
    Mgr.tips.ShowNotice(isBuying ? '老板儿说不卖这个东西!!!' : `进阶失败，还需要${need - held}个${name}`);
    return false;
  }
  return true;
}
