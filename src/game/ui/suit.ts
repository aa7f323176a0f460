import { MUIButton } from '#engine/ui/base/button';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { series, view } from '#engine/ui/base/view';
import { forgePageControls } from './duanzao';

/** The page of suits: a piece of gear with its suit stars, the cost of the next one, and the effect of all. */
export class SuitMakePanel extends view('suit/suitmakepanel', {
  ...forgePageControls,
  ...series('imgStar', 5, MUIImage),
  labTips: MUILabel,
  /** A card with the effect of one suit star. It turns to show another. */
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
