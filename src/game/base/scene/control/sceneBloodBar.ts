/*
 * Draws a figure's HP as a red fill over a background, as the lowest bar of the stack above the
 * head. The sprites are created by the first `SetHp`; until then the bar is empty but already
 * takes its room in the layout.
 */
import { DisplayNode } from '#engine/common/displayNode';
import { UIRes } from '#engine/ui/base/uiRes';
import { Sprite } from '#platform/sprite';
import { type Decor, EnumDecorTopIdx } from './sceneDecorLayout';

const backgroundUrl = 'public/image/redbg.png';
const fillUrl = 'public/image/red.png';

function CreateBarSprite(url: string): Sprite {
  const bar = new Sprite(UIRes.GetResByUrl(url));
  // The left edge stays at x 0. The layout centres the bar by moving it left by half of
  // `GetWidth`, 38.5 px.
  bar.setAnchor(0, 0.5);
  return bar;
}

/** The HP bar above a figure. */
export class SceneBloodBar extends DisplayNode implements Decor {
  oBloodShow!: Sprite | null;
  oBloodBg!: Sprite | null;

  override Init(): void {
    super.Init();
    this.name = 'SceneBloodBar';
    this.oBloodShow = null;
    this.oBloodBg = null;
  }

  GetWidth(): number {
    return 77;
  }

  GetHeight(): number {
    return 25;
  }

  GetSortIdx(): number {
    return EnumDecorTopIdx.BloodBar;
  }

  SetHp(cur?: number | null, max?: number | null): void {
    if (this.bDispose) return;
    if (!this.oBloodShow) {
      this.oBloodBg = CreateBarSprite(backgroundUrl);
      this.oBloodBg.x = -1;
      this.oBloodShow = CreateBarSprite(fillUrl);
      this.addChild(this.oBloodBg);
      this.addChild(this.oBloodShow);
    }
    // A call without both numbers still creates the sprites, but leaves the share as it is.
    if (cur == null || max == null) return;
    // 50 of 200 HP gives 0.25. A maximum of 0 gives an empty bar instead of a division by zero.
    this.oBloodShow.showShare(max > 0 ? cur / max : 0);
  }

  override Dispose(): void {
    this.oBloodShow = null;
    this.oBloodBg = null;
    super.Dispose();
  }
}
