import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { HuanhuaType } from '#game/data/huanhuaType';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { IllusionDataInfo } from '#game/module/illusion/illusionMessages';
import { GenChongPanel } from '#game/ui/huanhua';
import { GenChongFrameExt } from './genChongFrameExt';
import { Looks } from './looks';

const type = HuanhuaType.TYPE_PET;

/** The pets that follow. */
export class GenChongPanelExt extends GenChongPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  _petPanel!: Looks;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this._petPanel = new Looks(this, { type, scale: 1, y: 0, titles: ['休息', '跟随'] }, GenChongFrameExt);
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
    this._petPanel.Leave();
  }

  override Update(): void {
    this._petPanel.Update();
  }

  RefreshPanel(info: IllusionDataInfo): void {
    this._petPanel.Refresh(info);
  }
}
