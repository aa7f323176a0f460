import { MainButtonLight } from '#game/utils/mainButtonLight';
import { EnumZoneType } from '../enumZoneType';
import { FubenStrip } from './fubenStrip';
import { JinjieFubenFrameExt } from './jinjieFubenFrameExt';

/** Page of the advancement dungeons. */
export class JinjieFubenMainExt extends FubenStrip<JinjieFubenFrameExt> {
  override Init(): void {
    super.Init();
    this.imgBg1.visible = false;
    this.InitStrip(EnumZoneType.TYPE_JJ, JinjieFubenFrameExt);
  }

  /** Highlights the button of the first free run. */
  protected override HighlightNextButton(): void {
    const { cells } = this;
    const next = cells.find(({ freeRunButton }) => freeRunButton)?.freeRunButton;
    for (const { btnTiaozhan, btnSaodang } of cells)
      for (const button of [btnTiaozhan, btnSaodang]) MainButtonLight.SetMainStyle(button, button === next);
  }
}
