import { MUIButton } from '#engine/ui/base/button';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { MUIProgressBar } from '#engine/ui/base/progressBar';
import { view } from '#engine/ui/base/view';

/** A boss's treasure, for whoever throws highest. */
export class BossRollPanel extends view('monster/bossrollpanel', {
  imgLight: MUIImage,
  btnClose: MUIButton,
  labTitle: MUILabel,
  gridAward: MUIGrid,
  labGiftName: MUILabel,
  progJindutiao1: MUIProgressBar,
  labNumber1: MUILabel,
  labTimeCue: MUILabel,
  btnRoll: MUIButton,
  btnOut: MUIButton,
}) {}
