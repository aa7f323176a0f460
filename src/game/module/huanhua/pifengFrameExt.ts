import { PifengFrame } from '#game/ui/huanhua';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { type Look, ShowLook } from './looks';

/** A row of the list of cloaks. Its picture is the item that unlocks the cloak. */
export class PifengFrameExt extends PifengFrame {
  SetData(look: Look, isChosen: boolean): void {
    GridUtil.ShowItem(this.gridIcon, ItemUtil.ItemIdToItem(look.need[0]), {
      showsLock: false,
      opensDetails: false,
      showsCount: false,
    });
    this.imgHead.visible = false;
    ShowLook(this, look, isChosen);
  }
}
