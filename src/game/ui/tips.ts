import { MUIButton } from '#engine/ui/base/button';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { view } from '#engine/ui/base/view';

export class Alert extends view('tips/alert', {
  btnClose: MUIButton,
  btnSure: MUIButton,
  btnFalse: MUIButton,
  labName: MUILabel,
  labCue: MUILabel,
  imgXian: MUIImage,
  imgXian1: MUIImage,
}) {}

/** The details of one title. */
export class ChenghaoTipsPanel extends view('tips/chenghaotipspanel', {
  imgTitle: MUIImage,
  imgTitle1: MUIImage,
  imgXian11: MUIImage,
  imgXian111: MUIImage,
  imgXian1111: MUIImage,
  labjichu1: MUILabel,
  labgongji: MUILabel,
  labGongji1: MUILabel,
  labFangyu: MUILabel,
  labFangyu1: MUILabel,
  labHp: MUILabel,
  labHp1: MUILabel,
  labCue: MUILabel,
  labTimeCue: MUILabel,
  labName: MUILabel,
  imgChenghao: MUIImage,
  btnClose: MUIButton,
}) {}

/** One notice: floating, or the marquee. */
export class SlippingTipsPanel extends view('tips/slippingtipspanel', { labCue: MUILabel }) {}
