import type { MUIButton } from '#engine/ui/base/button';
import { ScrollView } from '#engine/ui/base/scrollView';
import type { Widget } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { MainButtonLight } from '#game/utils/mainButtonLight';

/** Creates a scroll list that fills the layout's area. */
export function AddList(area: Widget): ScrollView {
  const list = new ScrollView(area.width, area.height);
  area.addChild(list);
  return list;
}

/** Returns true if the player has enough gold; else a dialog says how much is missing. */
export function RequireGold(price: number): boolean {
  const missingGold = price - Mgr.player.mainPlayer.attributeData.Allgold();
  if (missingGold > 0) Mgr.tips.alert.NoEnoughGold(missingGold);
  return missingGold <= 0;
}

/** Shows the button of an investment: bright until it has been bought. */
export function ShowInvested(button: MUIButton, isInvested: boolean): void {
  button.gray = isInvested;
  button.SetTitleText(isInvested ? '已投资' : '投资');
  if (isInvested) MainButtonLight.HideLight(button);
  else MainButtonLight.ShowLight(button);
}
