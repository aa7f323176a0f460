import { EscapeMarkup } from '#engine/common/markup';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { UIUtil } from '#engine/utils/uiUtil';
import { Mgr } from '#game/main/mgr';
import { RedPacketPanel } from '#game/ui/redpacket';
import type { RedPacketBriefInfo } from './redpacketMessages';

const autoOpenSeconds = 15;

/** An unopened red packet. It opens automatically after 15 seconds. */
export class RedPacketPanelExt extends RedPacketPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _packet!: RedPacketBriefInfo;
  /** True if the player has opened or given up the packet, or it has opened automatically. */
  private _isSettled = false;
  /** Seconds until the packet opens automatically. */
  private _time = 0;
  timeId = -1;

  override Init(): void {
    super.Init();
    this.btnChai.OnClick(() => this._OpenPacket());
    this.btnClose.OnClick(() => this._Close());
  }

  private _Close(): void {
    this._isSettled = true;
    Mgr.uiMgr.HidePanel(this);
  }

  SetData(packet: RedPacketBriefInfo): void {
    const { senderName, itemNum, title } = packet;
    this._packet = packet;
    this._isSettled = false;
    this._time = autoOpenSeconds;
    this.labCue.SetText(EscapeMarkup(senderName));
    // A packet without a title has the layout's text, not the title of the last one.
    UIUtil.ConnectLabelHtmlText(this.labCue1, []);
    if (title) this.labCue1.SetText(EscapeMarkup(title));
    UIUtil.ConnectLabelHtmlText(this.labGold, [itemNum]);
    UIUtil.ConnectLabelHtmlText(this.labTime, [autoOpenSeconds]);
    this._StopCountdown();
    this.timeId = TimerUtil.TimeUpdate(this._OnCountdownTick, this, 1);
  }

  private _OnCountdownTick(): void {
    // Without a connection the packet would be lost.
    if (Mgr.msgMgr.state !== 'playing') return;
    this._time--;
    UIUtil.ConnectLabelHtmlText(this.labTime, [this._time]);
    if (this._time < 1) this._OpenPacket();
  }

  private _OpenPacket(): void {
    this._Close();
    Mgr.redpacket.SendReqGetRedPacketMessage(this._packet.uniqueId);
  }

  private _StopCountdown(): void {
    if (this.timeId !== -1) TimerUtil.ClearTimeUpdate(this.timeId);
    this.timeId = -1;
  }

  override OnHide(): void {
    super.OnHide();
    this._StopCountdown();
    // Something else has closed it, such as the way into a dungeon.
    if (!this._isSettled) Mgr.redpacket.Offer(this._packet, true);
  }
}
