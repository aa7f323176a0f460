import type { MUIButton } from '#engine/ui/base/button';
import { ScrollView } from '#engine/ui/base/scrollView';
import type { Widget } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { Warmth } from '#game/utils/warmth';

/** The list of a page takes all the room that its layout leaves for it. */
export function ListIn(place: Widget): ScrollView {
  const list = new ScrollView(place.width, place.height);
  place.addChild(list);
  return list;
}

/** Whether he can pay it; whoever can't is told how much lacks. */
export function CanPay(price: number): boolean {
  const missing = price - Mgr.player.mainPlayer.attributeData.Allgold();
  if (missing > 0) Mgr.tips.alert.NoEnoughGold(missing);
  return missing <= 0;
}

/** What has been bought calls nobody any more. */
export function ShowInvested(button: MUIButton, isInvested: boolean): void {
  button.gray = isInvested;
  button.SetTitleText(isInvested ? '已投资' : '投资');
  if (isInvested) Warmth.Quench(button);
  else Warmth.Light(button);
}
