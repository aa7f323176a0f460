import { MUIImage } from '#engine/ui/base/image';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { MUILabel } from '#engine/ui/base/label';
import { view } from '#engine/ui/base/view';

/** How long one still lies there, where one gets up by oneself. */
export class HuSongAliveTime extends view('escort/husongalivetime', {
  img1: MUIImage,
  imgNum: MUIImageLabel,
  lab1: MUILabel,
}) {}
