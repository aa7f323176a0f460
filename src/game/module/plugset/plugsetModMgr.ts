import { Mgr } from '#game/main/mgr';
import { NativeUtil } from '#game/ways/nativeUtil';
import { IsPickingUp, PicksKind } from './pickups';
import {
  ChatSetInfo,
  PlugSetInfo,
  ReqPlugSetInfoMessage,
  ReqSetChatSetMessage,
  ReqSetMenuStatusMessage,
  type ResPlugSetInfoMessage,
  SysSetInfo,
} from './plugsetMessages';
import { SettingConstant as Bit } from './settingConstant';

/** By the phone's numbers for networks. */
const mobile = 2;

/** By the channels of the chat: who isn't named is always heard. */
const channels: Readonly<Record<number, number>> = {
  100001: Bit._CHAT_CHANNEL_SYS,
  0: Bit._CHAT_CHANNEL_WORLD,
  4: Bit._CHAT_CHANNEL_GUILD,
  5: Bit._CHAT_CHANNEL_TEAM,
  6: Bit._CHAT_CHANNEL_PRIVATE,
};
const voices: Readonly<Record<number, number>> = {
  0: Bit._CHAT_WIFI_WORLD,
  4: Bit._CHAT_WIFI_GUILD,
  5: Bit._CHAT_WIFI_TEAM,
  2: Bit._CHAT_WIFI_PRIVATE,
};

const Has = (field: number, mask: number | undefined) => mask === undefined || (field & mask) !== 0;

/** The player's settings, which the server keeps. Screens change the record and send it whole. */
export class PlugsetModMgr {
  private _plugSetInfo = new PlugSetInfo();
  private _sysSetInfo = new SysSetInfo();
  private _chatSetInfo = new ChatSetInfo();
  /** What is sent before the server has told what it keeps would overwrite that. */
  private _isTold = false;

  Reset(): void {
    this._plugSetInfo = new PlugSetInfo();
    this._sysSetInfo = new SysSetInfo();
    this._chatSetInfo = new ChatSetInfo();
    this._isTold = false;
  }

  RecvResPlugSetInfoMessage({ plugsetinfo, sysSetInfo, chatSetInfo }: ResPlugSetInfoMessage): void {
    this._plugSetInfo = plugsetinfo;
    this._sysSetInfo = sysSetInfo;
    this._chatSetInfo = chatSetInfo;
    this._isTold = true;
    this._SetSystemVolume(sysSetInfo);
  }

  _SetSystemVolume({ music, sound }: SysSetInfo): void {
    const { gameSoundMgr } = Mgr;
    gameSoundMgr.StartMusic((music & Bit._SWITCH) !== 0);
    gameSoundMgr.SetBackgroundVolume((music & Bit._VALUE) / 100);
    gameSoundMgr.StartSound((sound & Bit._SWITCH) !== 0);
    gameSoundMgr.SetEffectVolume((sound & Bit._VALUE) / 100);
  }

  SendReqPlugSetInfoMessage(plugsetinfo: PlugSetInfo): void {
    this._plugSetInfo = plugsetinfo;
    if (this._isTold) Mgr.msgMgr.Send(new ReqPlugSetInfoMessage({ plugsetinfo }));
  }

  SendReqSetMenuStatusMessage(sysSetInfo: SysSetInfo): void {
    this._sysSetInfo = sysSetInfo;
    if (this._isTold) Mgr.msgMgr.Send(new ReqSetMenuStatusMessage({ sysSetInfo }));
  }

  SendReqSetChatSetMessage(chatSetInfo: ChatSetInfo): void {
    this._chatSetInfo = chatSetInfo;
    if (this._isTold) Mgr.msgMgr.Send(new ReqSetChatSetMessage({ chatSetInfo }));
  }

  GetPlugSetInfo(): PlugSetInfo {
    return this._plugSetInfo;
  }

  GetSysSetInfo(): SysSetInfo {
    return this._sysSetInfo;
  }

  GetChatSetInfo(): ChatSetInfo {
    return this._chatSetInfo;
  }

  IsReceiveCurrentChannelChatInfo(type: number): boolean {
    return Has(this._chatSetInfo.channelDisplay, channels[type]);
  }

  IsAutoPlayYuyingOnWifi(type: number): boolean {
    return Has(this._chatSetInfo.wifiAutoPlay, voices[type]);
  }

  IsAutoPlayYuyingOnFourG(type: number): boolean {
    return Has(this._chatSetInfo.noWifiAutoPlay, voices[type]);
  }

  /** Whether a voice speaks by itself, on the network that there is. */
  IsVoicePlayed(type: number): boolean {
    const isMobile = NativeUtil.GetNetInfo()?.[0] === mobile;
    return isMobile ? this.IsAutoPlayYuyingOnFourG(type) : this.IsAutoPlayYuyingOnWifi(type);
  }

  get isPickingUp(): boolean {
    return IsPickingUp(this._plugSetInfo.pickup);
  }

  IsAutoPickByType(itemType: number): boolean {
    return PicksKind(this._plugSetInfo.pickup, itemType);
  }
}
