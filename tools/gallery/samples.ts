import { MUIButton } from '#engine/ui/base/button';
import { MUICheckBox } from '#engine/ui/base/checkBox';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { MUILabel } from '#engine/ui/base/label';
import { MUIProgressBar } from '#engine/ui/base/progressBar';
import { series, view } from '#engine/ui/base/view';

/** A window with nearly all kinds of controls. */
export class SampleBag extends view('gallery/samplebag', {
  btnClose: MUIButton,
  btnForge: MUIButton,
  btnWear: MUIButton,
  btnSort: MUIButton,
  btnSell: MUIButton,
  labGold: MUILabel,
  labJade: MUILabel,
  labCopper: MUILabel,
  labName: MUILabel,
  numPower: MUIImageLabel,
  gridItem: MUIGrid,
  ...series('sbtnKind', 5, MUICheckBox),
  ...series('gridGem', 4, MUIGrid),
  ...series('grid', 35, MUIGrid),
}) {}

/** The controls of the main screen, over the map. */
export class SampleHud extends view('gallery/samplehud', {
  barBlood: MUIProgressBar,
  barMana: MUIProgressBar,
  barBoss: MUIProgressBar,
  labName: MUILabel,
  labLevel: MUILabel,
  labPower: MUILabel,
  labPlace: MUILabel,
  labBoss: MUILabel,
  labChat: MUILabel,
  numPower: MUIImageLabel,
  btnStrike: MUIButton,
  ...series('btnFunction', 7, MUIButton),
  ...series('btnSkill', 4, MUIButton),
}) {}
