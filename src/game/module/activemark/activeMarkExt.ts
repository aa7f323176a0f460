import { UIRes } from '#engine/ui/base/uiRes';
import { Reminder } from '#game/module/tips/reminder';

/** Something has begun that waits for nobody. */
export class ActiveMarkExt extends Reminder {
  override Init(): void {
    super.Init();
    this.SetSoundName('gong');
  }

  SetType(name: string, icon: string, hours: string, go: () => void, isSo?: () => boolean): void {
    this._onAccept = go;
    this._isValid = isSo;
    this.labName.SetString(name);
    this.lab2.SetString(hours);
    UIRes.LoadOtherRes('other/zhujiemian');
    this.imgIcon.SetImage(`other/zhujiemian/huodongicon/${icon}.png`);
  }
}
