import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { HuanhuaType } from '#game/data/huanhuaType';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { IllusionDataInfo } from '#game/module/illusion/illusionMessages';
import { PifengPanel } from '#game/ui/huanhua';
import { Looks } from './looks';
import { PifengFrameExt } from './pifengFrameExt';

const type = HuanhuaType.TYPE_CLOAK;

/** The cloaks. */
export class PifengPanelExt extends PifengPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  _cloakPanel!: Looks;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this._cloakPanel = new Looks(this, { type, scale: 1.3, y: -140, titles: ['取消', '幻化'] }, PifengFrameExt);
    GameEventMgr.AddEventListener(this, EnumEventType.GAME_GOODS_CHANGED, () => this.UpdateSoon());
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.illusion.petPanel = this;
    this.Update();
    Mgr.illusion.SendReqIllusionDataInfoToGameMessage(type);
  }

  override OnHide(): void {
    super.OnHide();
    Mgr.illusion.petPanel = null;
    this._cloakPanel.Leave();
  }

  override Update(): void {
    this._cloakPanel.Update();
  }

  RefreshPanel(info: IllusionDataInfo): void {
    this._cloakPanel.Refresh(info);
  }
}
