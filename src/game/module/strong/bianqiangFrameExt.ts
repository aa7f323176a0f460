import { Mgr } from '#game/main/mgr';
import { BianqiangFrame } from '#game/ui/strong';
import { ImprovementIcon, ImprovementName, OpenImprovement } from './improvementPages';

/** An improvement in the list of `BianqiangMainExt`. A tap opens its window. */
export class BianqiangFrameExt extends BianqiangFrame {
  private _type = 0;

  override Init(): void {
    super.Init();
    this.btnWay.OnClick(() => {
      Mgr.uiMgr.HidePanelByType('BianqiangMainExt');
      OpenImprovement(this._type);
    });
  }

  SetData(type: number): void {
    this.SetSubject(type);
    this._type = type;
    const icon = ImprovementIcon(type);
    this.btnWay.SetImages([icon, icon, icon], null);
    this.labWay.SetString(ImprovementName(type));
  }
}
