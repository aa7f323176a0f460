import { UIRes } from '#engine/ui/base/uiRes';
import { Mgr } from '#game/main/mgr';
import { Reminder } from '#game/module/tips/reminder';
import { TimeUtil } from '#game/utils/timeUtil';

/** Something has begun that waits for nobody. */
export class ActiveMarkExt extends Reminder {
  override Init(): void {
    super.Init();
    this.SetSoundName('gong');
  }

  SetType(name: string, icon: string, end: number, go: () => void): void {
    this._Go = go;
    this.labName.SetString(name);
    this.lab2.CountTo(end, {
      format: (seconds) => `剩余 ${TimeUtil.SecondToDHMS2(seconds)}`,
      done: () => Mgr.uiMgr.HidePanel(this),
    });
    UIRes.LoadOtherRes('other/zhujiemian');
    this.imgIcon.SetImage(`other/zhujiemian/huodongicon/${icon}.png`);
  }
}
