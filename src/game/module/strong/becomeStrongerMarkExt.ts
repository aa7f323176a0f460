import { UIRes } from '#engine/ui/base/uiRes';
import { Reminder } from '#game/module/tips/reminder';
import type { Improvement } from './improvements';

/** Cue that a new improvement (变强) is available. */
export class BecomeStrongerMarkExt extends Reminder {
  UpdateView({ subject, action, title = action }: Improvement, icon: string, open: () => void): void {
    this._onAccept = open;
    this.labName.SetString(`可${title}`);
    this.lab2.SetString(subject);
    this.btnJoin.SetTitleText(`前往${action}`);
    UIRes.LoadOtherRes('other/xingongnengkaiqi');
    this.imgIcon.SetImage(icon);
  }
}
