import { MUIButton } from '#engine/ui/base/button';
import { MUICheckBox } from '#engine/ui/base/checkBox';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUILabel } from '#engine/ui/base/label';
import { series, view } from '#engine/ui/base/view';

export class SampleBag extends view('gallery/samplebag', {
  btnClose: MUIButton,
  btnSort: MUIButton,
  btnSell: MUIButton,
  labGold: MUILabel,
  labJade: MUILabel,
  sbtnBag: MUICheckBox,
  ...series('grid', 35, MUIGrid),
}) {}
