import { MUIButton } from '#engine/ui/base/button';
import { MUILabel } from '#engine/ui/base/label';
import { series, view } from '#engine/ui/base/view';

/** The ways to become stronger that are open now. */
export class BianqiangMain extends view('strong/bianqiangmain', {
  btnClose: MUIButton,
  labTitle: MUILabel,
  ...series('btnWay', 8, MUIButton),
  ...series('labWay', 8, MUILabel),
}) {}
