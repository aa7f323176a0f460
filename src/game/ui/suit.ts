import { MUIButton } from '#engine/ui/base/button';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { series, view } from '#engine/ui/base/view';
import { anvil } from './duanzao';

/** The page of suits: a piece under its stars, what the next one takes, and what all of them give together. */
export class SuitMakePanel extends view('suit/suitmakepanel', {
  ...anvil,
  ...series('imgStar', 5, MUIImage),
  labTips: MUILabel,
  /** The card with the gifts of one star; it turns to show another. */
  imgBg3: MUIImage,
  labSuitName: MUILabel,
  labSuitNum: MUILabel,
  ...series('labSuitGrade', 7, MUILabel),
  ...series('labAttr', 7, MUILabel),
  btnLeft: MUIButton,
  btnRight: MUIButton,
  ...series('gridItem', 3, MUIGrid),
  ...series('labNeedNum', 3, MUILabel),
  btnShengji: MUIButton,
}) {}
