import { Mgr } from '#game/main/mgr';
import { ChatSettingMain } from '#game/ui/setting';
import { type BitBoxes, SetBoxCallback, TickBoxesByBits } from './bitBoxes';
import type { ChatSetInfo } from './plugsetMessages';
import { SettingConstant as Bit } from './settingConstant';

/** Settings page (聊天): which channels are shown, and which voice messages play automatically. */
export class ChatSettingMainExt extends ChatSettingMain {
  private _channelBoxList!: BitBoxes;
  private _wifiBoxList!: BitBoxes;
  private _4gBoxList!: BitBoxes;

  override Init(): void {
    super.Init();
    this._channelBoxList = [
      [this.sbtnGouxuan, Bit._CHAT_CHANNEL_SYS],
      [this.sbtnGouxuan1, Bit._CHAT_CHANNEL_WORLD],
      [this.sbtnGouxuan2, Bit._CHAT_CHANNEL_GUILD],
      [this.sbtnGouxuan3, Bit._CHAT_CHANNEL_TEAM],
      [this.sbtnGouxuan4, Bit._CHAT_CHANNEL_PRIVATE],
    ];
    this._wifiBoxList = [
      [this.sbtnGouxuan5, Bit._CHAT_WIFI_PRIVATE],
      [this.sbtnGouxuan6, Bit._CHAT_WIFI_WORLD],
      [this.sbtnGouxuan7, Bit._CHAT_WIFI_GUILD],
      [this.sbtnGouxuan8, Bit._CHAT_WIFI_TEAM],
    ];
    this._4gBoxList = [
      [this.sbtnGouxuan9, Bit._CHAT_4G_PRIVATE],
      [this.sbtnGouxuan10, Bit._CHAT_4G_WORLD],
      [this.sbtnGouxuan11, Bit._CHAT_4G_GUILD],
      [this.sbtnGouxuan12, Bit._CHAT_4G_TEAM],
    ];
    SetBoxCallback(this._channelBoxList, (mask) => this.UseChannel(mask));
    SetBoxCallback(this._wifiBoxList, (mask) => this.UseWifi(mask));
    SetBoxCallback(this._4gBoxList, (mask) => this.Use4g(mask));
  }

  override OnShow(): void {
    super.OnShow();
    this.Update();
  }

  override Update(): void {
    const { channelDisplay, wifiAutoPlay, noWifiAutoPlay } = Mgr.plugset.GetChatSetInfo();
    TickBoxesByBits(this._channelBoxList, channelDisplay);
    TickBoxesByBits(this._wifiBoxList, wifiAutoPlay);
    TickBoxesByBits(this._4gBoxList, noWifiAutoPlay);
  }

  private _ToggleBit(field: keyof ChatSetInfo & ('channelDisplay' | 'wifiAutoPlay' | 'noWifiAutoPlay'), mask: number) {
    const info = Mgr.plugset.GetChatSetInfo();
    info[field] ^= mask;
    Mgr.plugset.SendReqSetChatSetMessage(info);
    this.Update();
  }

  UseChannel(mask: number): void {
    this._ToggleBit('channelDisplay', mask);
  }

  UseWifi(mask: number): void {
    this._ToggleBit('wifiAutoPlay', mask);
  }

  Use4g(mask: number): void {
    this._ToggleBit('noWifiAutoPlay', mask);
  }
}
