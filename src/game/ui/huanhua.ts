import { MUIButton } from '#engine/ui/base/button';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import { type Fields, view } from '#engine/ui/base/view';

/** All looks of one kind, and a model of the chosen one. */
const looksPageControls = {
  btnClose: MUIButton,
  btnChuandai: MUIButton,
  btnLevelup: MUIButton,
  imgBg1: MUIImage,
  imgLight: MUIImage,
  imgModel: MUIImage,
  imgDiKuang: MUIImage,
  labName: MUILabel,
  labZhandouli1: MUILabel,
  labGongji1: MUILabel,
  labFangyu1: MUILabel,
  labHP1: MUILabel,
  labName1: MUILabel,
  labCue3: MUILabel,
  gridNeed: MUIGrid,
  labNeed: MUILabel,
} as const;

/** A look in the list. */
const lookRowControls = {
  imgBg1: MUIImage,
  imgBg2: MUIImage,
  imgDianji: MUIImage,
  gridIcon: MUIGrid,
  imgHead: MUIImage,
  labName: MUILabel,
  labCue1: MUILabel,
  imgDikuang: MUIImage,
  imgCue: MUIImage,
} as const;

export type LooksPage = MUIPanel & Fields<typeof looksPageControls>;
export type LookRow = Fields<typeof lookRowControls>;

export class GenChongPanel extends view('huanhua/genchongpanel', looksPageControls) {}
export class GenChongFrame extends view('huanhua/genchongframe', lookRowControls) {}
export class PifengPanel extends view('huanhua/pifengpanel', looksPageControls) {}
export class PifengFrame extends view('huanhua/pifengframe', lookRowControls) {}
