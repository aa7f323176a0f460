import { MUIButton } from '#engine/ui/base/button';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { view } from '#engine/ui/base/view';
import { anvil, DuanzaoPanel, gains, needs } from './duanzao';

/** Divine gear: the forge's window with pages of its own. */
export class ShenZhuangPanel extends view('divine/shenzhuangpanel', DuanzaoPanel.controls) {}

/** A piece that could be, what it is better than, and what it takes. */
const wish = {
  ...anvil,
  imgDi2: MUIImage,
  imgMaxLv: MUIImage,
  ...gains,
  ...needs,
  labLevel: MUILabel,
  btnHeCheng: MUIButton,
};

/** The page where divine pieces are made. */
export class ShenZhuangDaZao extends view('divine/shenzhuangdazao', wish) {}

/** The page where worn ones rise. */
export class ShenZhuangShengJiMain extends view('divine/shenzhuangshengjimain', wish) {}

/** The page where spare ones are taken apart. */
export class ShenZhuangFenJieMain extends view('divine/shenzhuangfenjiemain', {
  imgbox1: MUIImage,
  imgList: MUIImage,
  imgContent: MUIImage,
  labEmpty: MUILabel,
  gridBack: MUIGrid,
  labBack: MUILabel,
  labHuiShou: MUILabel,
  btnHuiShou: MUIButton,
}) {}

/** One of them. */
export class ShenZhuangFenJieLists extends view('divine/shenzhuangfenjielists', {
  grid1: MUIGrid,
  lab1: MUILabel,
  lab2: MUILabel,
  lab3: MUILabel,
  lab4: MUILabel,
  btnHuiShou: MUIButton,
}) {}
