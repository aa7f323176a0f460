import { UIRes } from '#engine/ui/base/uiRes';
import { Reminder } from '#game/module/tips/reminder';
import type { Check } from './strongChecks';

/** Something new can be done to become stronger. */
export class BecomeStrongerMarkExt extends Reminder {
  type = 0;

  UpdateView({ type, what, deed, title = deed }: Check, icon: string, go: () => void): void {
    this.type = type;
    this._Go = go;
    this.labName.SetString(`可${title}`);
    this.lab2.SetString(what);
    this.btnJoin.SetTitleText(`前往${deed}`);
    UIRes.LoadOtherRes('other/xingongnengkaiqi');
    this.imgIcon.SetImage(icon);
  }
}
