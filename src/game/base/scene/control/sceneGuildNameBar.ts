/*
 * Shows a guild's name as a green line between the title and the name in the stack above a head.
 * The text is created by the first `SetNameShow` and reused for later names.
 */
import { DisplayNode } from '#engine/common/displayNode';
import type { Text } from '#platform/text';
import { type Decor, EnumDecorTopIdx } from './sceneDecorLayout';
import { CreateBarText } from './sceneNameBar';

const colour = 0x76fd56;

export class SceneGuildNameBar extends DisplayNode implements Decor {
  oGuildNameShow!: Text | null;

  override Init(): void {
    super.Init();
    this.name = 'SceneGuildNameBar';
    this.oGuildNameShow = null;
  }

  GetWidth(): number {
    // With 0 the layout leaves the bar at the figure's centre line.
    return 0;
  }

  GetHeight(): number {
    return 26;
  }

  GetSortIdx(): number {
    return EnumDecorTopIdx.GuildName;
  }

  SetNameShow(text: string): void {
    // A guild name that arrives after disposal is dropped, so no text is added to a dead node.
    if (this.bDispose) return;
    if (!this.oGuildNameShow) {
      this.oGuildNameShow = CreateBarText(colour);
      this.addChild(this.oGuildNameShow);
    }
    this.oGuildNameShow.text = text;
  }

  override Dispose(): void {
    this.oGuildNameShow = null;
    super.Dispose();
  }
}
