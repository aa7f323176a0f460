import { GenChongFrame } from '#game/ui/huanhua';
import { type Look, ShowLook } from './looks';

/** A row of the list of pets. */
export class GenChongFrameExt extends GenChongFrame {
  SetData(look: Look, isChosen: boolean): void {
    this.imgHead.SetImage(`other/ziyuanxian/chongwutouxiang/${look.row.q_head}.png`);
    this.imgHead.gray = !look.isActivat;
    ShowLook(this, look, isChosen);
  }
}
