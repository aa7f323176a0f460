import type { MUIButton } from '#engine/ui/base/button';
import { Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { MainButtonLight } from '#game/utils/mainButtonLight';

/** Shows the button that enters a dungeon, or the level at which the dungeon opens. */
export function ShowEnterButton(button: MUIButton, zone: number | undefined, title: string): void {
  const level = Q_zone.Get(zone ?? 0)?.q_level ?? 0;
  const isOpen = Mgr.player.mainPlayer.attributeData.level >= level;
  MainButtonLight.SetMainStyle(button, isOpen);
  button.SetTitleText(isOpen ? title : `${level}级开启`);
}
