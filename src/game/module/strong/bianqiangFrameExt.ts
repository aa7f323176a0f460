import { Mgr } from '#game/main/mgr';
import { BianqiangFrame } from '#game/ui/strong';
import { IconOf, NameOf, Open } from './strongWays';

/** One tap, and he is there. */
export class BianqiangFrameExt extends BianqiangFrame {
  private _type = 0;

  override Init(): void {
    super.Init();
    this.btnWay.OnClick(() => {
      Mgr.uiMgr.HidePanelByType('BianqiangMainExt');
      Open(this._type);
    });
  }

  SetData(type: number): void {
    this.SetSubject(type);
    this._type = type;
    const icon = IconOf(type);
    this.btnWay.SetImages([icon, icon, icon], null);
    this.labWay.SetString(NameOf(type));
  }
}
