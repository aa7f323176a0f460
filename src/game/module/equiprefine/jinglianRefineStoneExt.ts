import { Mgr } from '#game/main/mgr';
import { JinglianRefineStone } from '#game/ui/duanzao';
import { DuanzaoUtil } from '#game/utils/duanzaoUtil';
import { RefineStoneLimit, RefineStoneOf } from '#game/utils/forgeRules';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';

/** A card about a refining stone: its attribute, and how many the slot takes now and with a better piece. */
export class JinglianRefineStoneExt extends JinglianRefineStone {
  override isClosePanel = true;
  /** The next touch closes the card and also reaches what is below. */
  override Init(): void {
    super.Init();
    this.onTouch({
      swallow: false,
      began: () => {
        if (this.visible) Mgr.uiMgr.HidePanel(this);
        return false;
      },
    });
  }

  SetDate(quility: number, equipLocation: number, stoneLocation: number, itemType: number): void {
    const stone = RefineStoneOf(stoneLocation);
    if (!stone) return;
    const maxStones = RefineStoneLimit(quility, stoneLocation);
    const { value, str } = DuanzaoUtil.GetAttributeV(stone.q_id, 0);
    GridUtil.ShowItem(this.gridIcon, ItemUtil.ItemIdToItem(stone.q_id), {
      showsLock: false,
      opensDetails: false,
      showsCount: false,
    });
    this.labName.SetText(stone.q_name!);
    this.labZhanli1.SetText(
      `当前使用：${Mgr.equipRefine.CountStones(itemType, equipLocation, stone.q_id)}/${maxStones}个`,
    );
    this.labSkillCue1.SetText(`${RefineStoneLimit(quility + 1, stoneLocation) || maxStones}个`);
    this.labCue11.SetText(`${str}  +${value}`);
  }
}
