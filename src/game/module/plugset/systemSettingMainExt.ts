import { EscapeMarkup } from '#engine/common/markup';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { MUIProgressBar } from '#engine/ui/base/progressBar';
import { UIUtil } from '#engine/utils/uiUtil';
import { Mgr } from '#game/main/mgr';
import { SystemSettingMain } from '#game/ui/setting';
import { GameConfig } from '../../../gameConfig';
import { type BitBoxes, SetBoxCallback, SetTicked, TickBoxesByBits } from './bitBoxes';
import type { SysSetInfo } from './plugsetMessages';
import { SettingConstant as Bit } from './settingConstant';
import { VolumeSlider } from './volumeSlider';

/** The field of `SysSetInfo` for each tick box of refused requests. */
const refusalFields = {
  [Bit._SYS_REFUSE_FRIEND]: 'banAddFriend',
  [Bit._SYS_REFUSE_CHAT]: 'banPrivateChat',
  [Bit._SYS_REFUSE_TEAM]: 'banInviteTeam',
  [Bit._SYS_REFUSE_GUILD]: 'banInviteGuild',
} as const;

/** Settings page (系统): volume, graphics, hidden players and monsters, and refused requests. */
export class SystemSettingMainExt extends SystemSettingMain {
  private _propertyBoxList!: BitBoxes;
  private _shielderBoxList!: BitBoxes;
  private _refuseBoxList!: BitBoxes;
  private _musicSlider!: VolumeSlider;
  private _soundSlider!: VolumeSlider;

  override Init(): void {
    super.Init();
    this._propertyBoxList = [
      [this.sbtnGouxuan2, Bit._SYS_PROPERTY_H],
      [this.sbtnGouxuan3, Bit._SYS_PROPERTY_M],
      [this.sbtnGouxuan4, Bit._SYS_PROPERTY_L],
      [this.sbtnGouxuan5, Bit._SYS_PROPERTY_LL],
    ];
    this._shielderBoxList = [
      [this.sbtnGouxuan6, Bit._SYS_SHIELDER_PLAYER],
      [this.sbtnGouxuan7, Bit._SYS_SHIELDER_MONSTER],
    ];
    this._refuseBoxList = [
      [this.sbtnGouxuan9, Bit._SYS_REFUSE_FRIEND],
      [this.sbtnGouxuan10, Bit._SYS_REFUSE_CHAT],
      [this.sbtnGouxuan11, Bit._SYS_REFUSE_TEAM],
      [this.sbtnGouxuan12, Bit._SYS_REFUSE_GUILD],
    ];
    this._musicSlider = this._CreateVolumeSlider('music', this.imgTrack, this.img1, this.progJindutiao);
    this._soundSlider = this._CreateVolumeSlider('sound', this.imgTrack1, this.img2, this.progJindutiao1);
    this.labRate1.visible = false;
    this.sbtnGouxuan.OnClick(() => this.UseMusic());
    this.sbtnGouxuan1.OnClick(() => this.UseMusicSound());
    SetBoxCallback(this._propertyBoxList, (level) => this.UseProperty(level));
    SetBoxCallback(this._shielderBoxList, (mask) => this.UseShield(mask));
    SetBoxCallback(this._refuseBoxList, (tag) => this.UseRefuse(tag as keyof typeof refusalFields));
  }

  private _CreateVolumeSlider(
    field: 'music' | 'sound',
    track: MUIPanel,
    knob: MUIImage,
    bar: MUIProgressBar,
  ): VolumeSlider {
    const percentLabel = this.labRate1.clone();
    knob.addChild(percentLabel, 1);
    percentLabel.setPosition((knob.width - percentLabel.width) / 2, knob.height);
    const { gameSoundMgr, plugset } = Mgr;
    return new VolumeSlider(track, knob, bar, percentLabel, {
      onMoved(percent) {
        if (field === 'music') gameSoundMgr.SetBackgroundVolume(percent / 100);
        else gameSoundMgr.SetEffectVolume(percent / 100);
      },
      onReleased: (percent) => {
        const previousValue = plugset.GetSysSetInfo()[field];
        if (percent !== (previousValue & Bit._VALUE))
          this._ChangeSettings({ [field]: (previousValue & Bit._SWITCH) + percent });
      },
    });
  }

  override OnShow(): void {
    super.OnShow();
    this.Update();
  }

  override Update(): void {
    const info = Mgr.plugset.GetSysSetInfo();
    SetTicked(this.sbtnGouxuan, info.music & Bit._SWITCH);
    SetTicked(this.sbtnGouxuan1, info.sound & Bit._SWITCH);
    this._musicSlider.Show(info.music & Bit._VALUE);
    this._soundSlider.Show(info.sound & Bit._VALUE);
    TickBoxesByBits(this._propertyBoxList, info.performance);
    TickBoxesByBits(this._shielderBoxList, info.shield);
    for (const [box, tag] of this._refuseBoxList)
      SetTicked(box, info[refusalFields[tag as keyof typeof refusalFields]]);
    this._ShowSerRole();
  }

  /** Shows the server, the account and the role's id, which customer service asks for. */
  private _ShowSerRole(): void {
    const { NAME = '', USER_NAME = '' } = GameConfig.current ?? {};
    UIUtil.ConnectLabelHtmlText(this.labCue, [
      `${NAME}_${EscapeMarkup(USER_NAME)}_ID:${Mgr.player.mainPlayer.sid.toGID()}`,
    ]);
  }

  private _ChangeSettings(changes: Partial<SysSetInfo>): void {
    const { plugset } = Mgr;
    plugset.SendReqSetMenuStatusMessage(Object.assign(plugset.GetSysSetInfo(), changes));
    plugset._SetSystemVolume(plugset.GetSysSetInfo());
    this.Update();
  }

  UseMusic(): void {
    this._ChangeSettings({ music: Mgr.plugset.GetSysSetInfo().music ^ Bit._SWITCH });
  }

  UseMusicSound(): void {
    this._ChangeSettings({ sound: Mgr.plugset.GetSysSetInfo().sound ^ Bit._SWITCH });
  }

  UseProperty(performance: number): void {
    this._ChangeSettings({ performance });
  }

  UseShield(mask: number): void {
    this._ChangeSettings({ shield: Mgr.plugset.GetSysSetInfo().shield ^ mask });
  }

  UseRefuse(tag: keyof typeof refusalFields): void {
    const field = refusalFields[tag];
    this._ChangeSettings({ [field]: Mgr.plugset.GetSysSetInfo()[field] ? 0 : 1 });
  }
}
