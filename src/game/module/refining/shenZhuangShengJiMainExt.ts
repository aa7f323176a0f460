import type { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import type { ItemInfo } from '#game/module/backpack/backpackMessages';
import { ShenZhuangShengJiMain } from '#game/ui/divine';
import { IsShenZhuangCanUpgrade } from './divineChecks';
import { DivinePage, type Wish } from './divinePage';
import { IsShenZhuang, RaiseOf } from './divineRules';
import { DuanzaoTypeEnum } from './forgePages';

const raise = 0;

/** A worn divine piece, and the better one that it can become; of a plain one, the divine piece to begin with. */
export class ShenZhuangShengJiMainExt extends DivinePage {
  override sJsonUrl: string | undefined = ShenZhuangShengJiMain.url;
  protected override readonly _work = '升级';

  protected override _RingPage() {
    return { NoteOf: (piece: ItemInfo) => (IsShenZhuangCanUpgrade(piece) ? '可升级' : '') };
  }

  protected override _WishOf(worn: ItemInfo): Wish | null {
    if (!IsShenZhuang(worn.itemModelId)) return this._DivineFor(worn);
    const raised = RaiseOf(worn.itemModelId);
    return raised && { worn, next: raised.next, needs: [raised.cost] };
  }

  private get _isDivine(): boolean {
    const { chosen } = this._ring;
    return !!chosen && !!IsShenZhuang(chosen.itemModelId);
  }

  protected override _ShowWish(): void {
    super._ShowWish();
    this.btnHeCheng.visible = !this._isDivine || !!this._wish;
    this.btnHeCheng.SetTitleText(this._isDivine ? '合 成' : '去打造');
  }

  protected override _HintOf(next: Q_item | undefined): string {
    if (!this._isDivine) return '只有神装可以升级，先去打造一件吧';
    if (!next) return '';
    return this._IsReadyFor(next) ? '强化等级会无损保留' : `${next.q_level}级可升级`;
  }

  override OnBtnClicked_Hecheng(): void {
    const { chosen } = this._ring;
    const raised = chosen && RaiseOf(chosen.itemModelId);
    if (!raised) {
      Mgr.uiMgr.GetPanelByType('ShenZhuangPanelExt')?.ChangePanel(DuanzaoTypeEnum.EQUIP_GORGE);
      return;
    }
    if (IsShenZhuangCanUpgrade(chosen)) this._anvil.Strike();
    Mgr.refining.SendReqUpOrDismantlrEquipMessage(raise, raised.next.q_type, [chosen.itemId]);
  }
}
