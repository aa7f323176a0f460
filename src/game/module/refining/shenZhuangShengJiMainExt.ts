import type { Q_item } from '#game/data/bean/items';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ShenZhuangShengJiMain } from '#game/ui/divine';
import { ItemUtil } from '#game/utils/itemUtil';
import { Warmth } from '#game/utils/warmth';
import { Anvil } from './anvil';
import { IsShenZhuangCanUpgrade } from './divineChecks';
import { IsShenZhuang, RaiseOf } from './divineRules';
import { DuanzaoTypeEnum } from './forgePages';
import { ShowGains } from './gains';
import { ShowNeeds } from './wish';
import { WornRing } from './wornRing';

const raise = 0;

/** A worn divine piece, and the better one that it can become. */
export class ShenZhuangShengJiMainExt extends ShenZhuangShengJiMain {
  private _ring!: WornRing;
  private _anvil!: Anvil;

  override Init(): void {
    super.Init();
    this._anvil = new Anvil(this);
    this._ring = new WornRing(this, {
      NoteOf: (piece) => (IsShenZhuangCanUpgrade(piece) ? '可升级' : ''),
      Chosen: () => this._ShowWish(),
    });
    this.btnHeCheng.OnClick(() => this.OnBtnClicked_Hecheng());
    for (const type of [EnumEventType.GAME_GOODS_CHANGED, EnumEventType.GAME_EQUIP_CHANGED])
      GameEventMgr.AddEventListener(this, type, () => this.UpdateSoon());
    GameEventMgr.AddEventListener(this, EnumEventType.GAME_REFINING_RESULT, this._Raised);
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

  private _ShowWish(): void {
    const piece = this._ring.chosen;
    const raised = piece && RaiseOf(piece.itemModelId);
    this.labName.SetText(piece ? ItemUtil.GetItemName(piece.itemModelId) : '还没有穿戴装备');
    this._anvil.Lay(piece);
    this.imgDi2.visible = !!raised;
    this.btnHeCheng.SetTitleText(raised ? '合 成' : '去打造');
    this.labLevel.SetText(this._HintOf(raised?.next));
    if (!piece || !raised) return;
    const { next, cost } = raised;
    this.labBefore.SetText(ItemUtil.GetItemName(piece.itemModelId));
    this.labAfter.SetText(ItemUtil.GetItemName(next.q_id));
    ShowGains(this, piece.itemModelId, next.q_id, piece.strenthenLv);
    ShowNeeds(this, [cost]);
  }

  private _HintOf(next: Q_item | undefined): string {
    const { chosen } = this._ring;
    if (!next && chosen && IsShenZhuang(chosen.itemModelId)) return '已是神装之巅';
    if (!next) return '只有神装可以升级，先去打造一件吧';
    const isReady = Mgr.player.mainPlayer.attributeData.level >= next.q_level;
    return isReady ? '强化等级会无损保留' : `${next.q_level}级可升级`;
  }

  OnBtnClicked_Hecheng(): void {
    const piece = this._ring.chosen;
    const raised = piece && RaiseOf(piece.itemModelId);
    if (!raised) {
      Mgr.uiMgr.GetPanelByType('ShenZhuangPanelExt')?.ChangePanel(DuanzaoTypeEnum.EQUIP_GORGE);
      return;
    }
    this._anvil.Strike();
    Mgr.refining.SendReqUpOrDismantlrEquipMessage(raise, raised.next.q_type, [piece.itemId]);
  }

  private _Raised(): void {
    this.UpdateSoon();
    if (this.isVisibleInScene) this._anvil.Succeed('升级成功');
  }
}
