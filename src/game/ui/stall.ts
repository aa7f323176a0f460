import { MUIButton } from '#engine/ui/base/button';
import { MUIImage } from '#engine/ui/base/image';
import { series, view } from '#engine/ui/base/view';

/** The keypad for numbers. */
export class JianpanMain extends view('stall/jianpanmain', {
  imgBg: MUIImage,
  btn0: MUIButton,
  ...series('btn', 9, MUIButton),
  btnC: MUIButton,
  btnOK: MUIButton,
}) {}
