import { Warmth } from '#game/utils/warmth';
import { EnumZoneType } from '../enumZoneType';
import { FubenStrip } from './fubenStrip';
import { JinjieFubenFrameExt } from './jinjieFubenFrameExt';

/** Where one wins what makes things grow. */
export class JinjieFubenMainExt extends FubenStrip<JinjieFubenFrameExt> {
  override Init(): void {
    super.Init();
    this.imgBg1.visible = false;
    this.InitStrip(EnumZoneType.TYPE_JJ, JinjieFubenFrameExt);
  }

  /** One button is red: the first that costs nothing. */
  protected override Beckon(): void {
    const { cells } = this;
    const next = cells.find(({ free }) => free)?.free;
    for (const { btnTiaozhan, btnSaodang } of cells)
      for (const button of [btnTiaozhan, btnSaodang]) Warmth.Choose(button, button === next);
  }
}
