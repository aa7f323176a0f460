import { UIRes } from '#engine/ui/base/uiRes';
import { Reminder } from '#game/module/tips/reminder';

/** The cue for a timed event that has just begun. */
export class ActiveMarkExt extends Reminder {
  override Init(): void {
    super.Init();
    this.SetSoundName('gong');
  }

  SetType(icon: string, hoursText: string, onAccept: () => void): void {
    this._onAccept = onAccept;
    this.lab2.SetString(hoursText);
    UIRes.LoadOtherRes('other/zhujiemian');
    this.imgIcon.SetImage(`other/zhujiemian/huodongicon/${icon}.png`);
  }
}
