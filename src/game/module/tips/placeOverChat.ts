import { JXLAYOUT_LB } from '#engine/ui/base/layoutComponent';
import type { MUIPanel } from '#engine/ui/base/panel';

/** Lets a cue stand over the chat, which gives way to it. */
export function PlaceOverChat({ layoutCom }: MUIPanel): void {
  layoutCom.layoutType = JXLAYOUT_LB;
  layoutCom.layoutOffx = 296;
  layoutCom.layoutOffy = 2;
}
