import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { NativeUtil } from '#game/ways/nativeUtil';
import { PicksUpType } from './pickups';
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

/** Value of `NetInfo` for a mobile network. */
const mobileNetworkType = 2;

/** Bits of `channelDisplay` for `EnumChatChannelType`. Channels without a bit are always shown. */
const bitByChannel: Readonly<Record<number, number>> = {
  [EnumChatChannelType.SYSTEM]: Bit._CHAT_CHANNEL_SYS,
  [EnumChatChannelType.WORLD]: Bit._CHAT_CHANNEL_WORLD,
  [EnumChatChannelType.FACTION]: Bit._CHAT_CHANNEL_GUILD,
  [EnumChatChannelType.TEAM]: Bit._CHAT_CHANNEL_TEAM,
  [EnumChatChannelType.SOUND]: Bit._CHAT_CHANNEL_PRIVATE,
};
/** Bits of `wifiAutoPlay` and `noWifiAutoPlay` for `EnumChatChannelType`. */
const voiceBitByChannel: Readonly<Record<number, number>> = {
  [EnumChatChannelType.WORLD]: Bit._CHAT_WIFI_WORLD,
  [EnumChatChannelType.FACTION]: Bit._CHAT_WIFI_GUILD,
  [EnumChatChannelType.TEAM]: Bit._CHAT_WIFI_TEAM,
  [EnumChatChannelType.PRIVATE]: Bit._CHAT_WIFI_PRIVATE,
};

/** If the server has sent no settings within this time after the player's first change, it has none. */
const maxSettingsDelayMs = 60_000;

const AreDifferent = (one: object, other: object) => JSON.stringify(one) !== JSON.stringify(other);
const HasBit = (field: number, mask: number | undefined) => mask === undefined || (field & mask) !== 0;

/** The player's settings, which the server stores. Screens change a record and send all of it. */
export class PlugsetModMgr {
  private _plugSetInfo = new PlugSetInfo();
  private _sysSetInfo = new SysSetInfo();
  private _chatSetInfo = new ChatSetInfo();
  /** True once the server has sent its settings, or has none. Earlier changes would replace all of them, and wait. */
  private _isLoaded = false;
  private _firstChangesTimer: number | null = null;
  /** The records that were changed while the connection was lost: the server hasn't received them. */
  private readonly _changedRecords = new Set<object>();

  /** Returns false if the server's settings are still unknown, and sends the changes later. */
  private _MaySend(): boolean {
    if (!this._isLoaded)
      this._firstChangesTimer ??= TimerUtil.SetTimeout(this, this._SendFirstChanges, maxSettingsDelayMs);
    return this._isLoaded;
  }

  private _SendFirstChanges(): void {
    this._firstChangesTimer = null;
    if (Mgr.msgMgr.state !== 'playing') this._MaySend();
    else if (!this._isLoaded) {
      this._isLoaded = true;
      if (AreDifferent(this._plugSetInfo, new PlugSetInfo())) this.SendReqPlugSetInfoMessage(this._plugSetInfo);
      if (AreDifferent(this._sysSetInfo, new SysSetInfo())) this.SendReqSetMenuStatusMessage(this._sysSetInfo);
      if (AreDifferent(this._chatSetInfo, new ChatSetInfo())) this.SendReqSetChatSetMessage(this._chatSetInfo);
    }
  }

  Reset(): void {
    TimerUtil.ClearTimeout(this._firstChangesTimer);
    this._changedRecords.clear();
    this._plugSetInfo = new PlugSetInfo();
    this._sysSetInfo = new SysSetInfo();
    this._chatSetInfo = new ChatSetInfo();
  }

  RecvResPlugSetInfoMessage({ plugsetinfo, sysSetInfo, chatSetInfo }: ResPlugSetInfoMessage): void {
    const changedRecords = new Set(this._changedRecords);
    this._changedRecords.clear();
    const MustSendAgain = (own: object, saved: object) => changedRecords.has(own) && AreDifferent(own, saved);
    const isOtherSystem = !this._isLoaded || AreDifferent(this._sysSetInfo, sysSetInfo);
    this._isLoaded = true;
    if (MustSendAgain(this._plugSetInfo, plugsetinfo)) this.SendReqPlugSetInfoMessage(this._plugSetInfo);
    else this._plugSetInfo = plugsetinfo;
    if (MustSendAgain(this._chatSetInfo, chatSetInfo)) this.SendReqSetChatSetMessage(this._chatSetInfo);
    else this._chatSetInfo = chatSetInfo;
    if (MustSendAgain(this._sysSetInfo, sysSetInfo)) this.SendReqSetMenuStatusMessage(this._sysSetInfo);
    else {
      this._sysSetInfo = sysSetInfo;
      if (isOtherSystem) this._SetSystemVolume(sysSetInfo);
    }
  }

  _SetSystemVolume({ music, sound }: SysSetInfo): void {
    const { gameSoundMgr } = Mgr;
    gameSoundMgr.StartMusic((music & Bit._SWITCH) !== 0);
    gameSoundMgr.SetBackgroundVolume((music & Bit._VALUE) / 100);
    gameSoundMgr.StartSound((sound & Bit._SWITCH) !== 0);
    gameSoundMgr.SetEffectVolume((sound & Bit._VALUE) / 100);
  }

  private _NoteChange(record: object): void {
    if (Mgr.msgMgr.state === 'comingBack') this._changedRecords.add(record);
  }

  SendReqPlugSetInfoMessage(plugsetinfo: PlugSetInfo): void {
    this._plugSetInfo = plugsetinfo;
    if (!this._MaySend()) return;
    this._NoteChange(plugsetinfo);
    Mgr.msgMgr.Send(new ReqPlugSetInfoMessage({ plugsetinfo }));
  }

  SendReqSetMenuStatusMessage(sysSetInfo: SysSetInfo): void {
    this._sysSetInfo = sysSetInfo;
    if (!this._MaySend()) return;
    this._NoteChange(sysSetInfo);
    Mgr.msgMgr.Send(new ReqSetMenuStatusMessage({ sysSetInfo }));
  }

  SendReqSetChatSetMessage(chatSetInfo: ChatSetInfo): void {
    this._chatSetInfo = chatSetInfo;
    if (!this._MaySend()) return;
    this._NoteChange(chatSetInfo);
    Mgr.msgMgr.Send(new ReqSetChatSetMessage({ chatSetInfo }));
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
    return HasBit(this._chatSetInfo.channelDisplay, bitByChannel[type]);
  }

  IsAutoPlayYuyingOnWifi(type: number): boolean {
    return HasBit(this._chatSetInfo.wifiAutoPlay, voiceBitByChannel[type]);
  }

  IsAutoPlayYuyingOnFourG(type: number): boolean {
    return HasBit(this._chatSetInfo.noWifiAutoPlay, voiceBitByChannel[type]);
  }

  /** True if voice messages of the channel play automatically on the current network. */
  IsVoiceAutoPlayed(type: number): boolean {
    const isMobile = NativeUtil.GetNetInfo()?.[0] === mobileNetworkType;
    return isMobile ? this.IsAutoPlayYuyingOnFourG(type) : this.IsAutoPlayYuyingOnWifi(type);
  }

  get isPickupOn(): boolean {
    return this._plugSetInfo.pickup !== 0;
  }

  IsAutoPickByType(itemType: number): boolean {
    return PicksUpType(this._plugSetInfo.pickup, itemType);
  }
}
