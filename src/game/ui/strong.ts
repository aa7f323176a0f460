import { MUIButton } from '#engine/ui/base/button';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { view } from '#engine/ui/base/view';

/** The improvements that are possible now. */
export class BianqiangMain extends view('strong/bianqiangmain', {
  btnClose: MUIButton,
  labTitle: MUILabel,
  imgBg: MUIImage,
}) {}

/** An improvement. */
export class BianqiangFrame extends view('strong/bianqiangframe', {
  btnWay: MUIButton,
  labWay: MUILabel,
}) {}
