import { Mgr } from '#game/main/mgr';
import { TaenWeiItemList } from '#game/ui/stall';

const chosenTextColor = 0x4a2414;
const otherTextColor = 0xcdbfa5;

/** A subcategory in the market's menu. */
export class TaenWeiItemListExt extends TaenWeiItemList {
  private _types: readonly [maxType: number, minType?: number] = [0];

  SetInfor(types: readonly [maxType: number, minType?: number], label: string): void {
    this._types = types;
    this.labCue.SetText(label);
  }

  SetState(isOn: boolean): void {
    this.imgBg.visible = isOn;
    this.labCue.SetColor(isOn ? chosenTextColor : otherTextColor);
  }

  RequestListings(): void {
    Mgr.stall.SendReqStallGoodsOpenMessage(...this._types);
  }
}
