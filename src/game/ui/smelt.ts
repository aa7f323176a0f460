import { MUIButton } from '#engine/ui/base/button';
import { MUICheckBox } from '#engine/ui/base/checkBox';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { MUILabel } from '#engine/ui/base/label';
import { MUIProgressBar } from '#engine/ui/base/progressBar';
import { series, view } from '#engine/ui/base/view';
import { chosenPieceControls, gainControls, materialControls } from './duanzao';

/** The combining page: three gems become one of the next level. */
export class HechengMain extends view('smelt/hechengmain', {
  ...chosenPieceControls,
  /** The recipes. */
  imgShade: MUIImage,
  /** The three gems. */
  ...series('gridItem', 3, MUIGrid),
  labNumber: MUILabel,
  ...gainControls,
  labCue: MUILabel,
  labCue1: MUILabel,
  btnXiangqian: MUIButton,
  btnShengji: MUIButton,
}) {}

/** A recipe, or the heading of several. */
export class HechengFrame extends view('smelt/hechengframe', {
  imgGroup: MUIImage,
  imgSelect: MUIImage,
  imgArrow: MUIImage,
  labCue: MUILabel,
  imgTanhao: MUIImage,
}) {}

/** Combines a cloak, and shows its attributes. */
export class HuanhuaMain extends view('smelt/huanhuamain', {
  btnClose: MUIButton,
  imgModel: MUIImage,
  labName: MUILabel,
  labAttack: MUILabel,
  labDef: MUILabel,
  labHp: MUILabel,
  labJianmian: MUILabel,
  ...materialControls,
  btnRonglian: MUIButton,
}) {}

/** The melting page: old gear is melted for permanent attributes. */
export class RonglianMain extends view('smelt/ronglianmain', {
  ...chosenPieceControls,
  ...series('gridItem', 7, MUIGrid),
  labCue: MUILabel,
  // The melting level and its attributes
  labRonglianzhi: MUILabel,
  progJindutiao: MUIProgressBar,
  labNumber: MUILabel,
  labAttack: MUILabel,
  labDef: MUILabel,
  labHp: MUILabel,
  ...series('labNum', 3, MUILabel),
  labNumber3: MUIImageLabel,
  sbtnGouxuan: MUICheckBox,
  labCue2: MUILabel,
  labCue3: MUILabel,
  btnRonglian: MUIButton,
}) {}

/** Asks before valuable gear is melted. */
export class RonglianTips2 extends view('smelt/rongliantips2', {
  btnClose: MUIButton,
  labCue: MUILabel,
  sbtnGouxuan: MUICheckBox,
  labtex: MUILabel,
  btnSure: MUIButton,
  btnFalse: MUIButton,
}) {}

/** Explains the effect of melting. */
export class RoonglianTips extends view('smelt/roongliantips', { labCue: MUILabel }) {}
