import { MUIButton } from '#engine/ui/base/button';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { MUIScrollPanel } from '#engine/ui/base/scrollPanel';
import { series, view } from '#engine/ui/base/view';

/** The depot, with the prizes of treasure hunts. */
export class CangKuPanel extends view('store/cangkupanel', {
  btnClose: MUIButton,
  btn11: MUIButton,
  btn2: MUIButton,
  img1: MUIScrollPanel,
  imgXiaoguo: MUIImage,
  lab1: MUILabel,
  labCue: MUILabel,
}) {}

export class StoreGridList extends view('store/storegridlist', { ...series('grid', 8, MUIGrid) }) {}
