import { Mgr } from '#game/main/mgr';
import { TaenWeiItemList } from '#game/ui/stall';

const chosenColor = 0x4a2414;
const otherColor = 0xcdbfa5;

/** A subcategory in the market's menu. */
export class TaenWeiItemListExt extends TaenWeiItemList {
  private _types: readonly [maxType: number, minType?: number] = [0];

  SetInfor(types: readonly [maxType: number, minType?: number], label: string): void {
    this._types = types;
    this.labCue.SetText(label);
  }

  SetState(isOn: boolean): void {
    this.imgBg.visible = isOn;
    this.labCue.SetColor(isOn ? chosenColor : otherColor);
  }

  RequestListings(): void {
    Mgr.stall.SendReqStallGoodsOpenMessage(...this._types);
  }
}
