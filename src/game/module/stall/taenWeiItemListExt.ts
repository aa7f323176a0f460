import { Mgr } from '#game/main/mgr';
import { TaenWeiItemList } from '#game/ui/stall';

const [lit, dim] = [0x4a2414, 0xcdbfa5];

/** One kind of an open category. */
export class TaenWeiItemListExt extends TaenWeiItemList {
  private _kind: readonly [maxType: number, minType?: number] = [0];

  SetInfor(kind: readonly [maxType: number, minType?: number], label: string): void {
    this._kind = kind;
    this.labCue.SetText(label);
  }

  SetState(isOn: boolean): void {
    this.imgBg.visible = isOn;
    this.labCue.SetColor(isOn ? lit : dim);
  }

  Ask(): void {
    Mgr.stall.SendReqStallGoodsOpenMessage(...this._kind);
  }
}
