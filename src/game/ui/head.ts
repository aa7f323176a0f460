import { MUIImage } from '#engine/ui/base/image';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { MUILabel } from '#engine/ui/base/label';
import { MUIPanel } from '#engine/ui/base/panel';
import { MUIProgressBar } from '#engine/ui/base/progressBar';
import { view } from '#engine/ui/base/view';

/** The player's portrait, and beside it whom the player has selected. */
export class RoleHeadPanel extends view('head/roleheadpanel', {
  imgHead: MUIImage,
  labName: MUILabel,
  labLevel: MUILabel,
  labHp: MUILabel,
  labNumber: MUIImageLabel,
  progHp: MUIProgressBar,
  imgBoss: MUIPanel,
  labBossName: MUILabel,
  progBossHpBar: MUIProgressBar,
}) {}
