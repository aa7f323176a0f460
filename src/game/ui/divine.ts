import { MUIButton } from '#engine/ui/base/button';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { view } from '#engine/ui/base/view';
import { DuanzaoPanel, forgePageControls, gainControls, materialControls } from './duanzao';

/** Divine gear: the same window as the forge, with other pages. */
export class ShenZhuangPanel extends view('divine/shenzhuangpanel', DuanzaoPanel.controls) {}

/** The piece to make, the worn piece for comparison, and the materials. */
const divineGearPageControls = {
  ...forgePageControls,
  imgDi2: MUIImage,
  imgMaxLv: MUIImage,
  ...gainControls,
  ...materialControls,
  labLevel: MUILabel,
  btnHeCheng: MUIButton,
};

/** The page that makes divine gear. */
export class ShenZhuangDaZao extends view('divine/shenzhuangdazao', divineGearPageControls) {}

/** The page that upgrades worn divine gear. */
export class ShenZhuangShengJiMain extends view('divine/shenzhuangshengjimain', divineGearPageControls) {}

/** The page that takes spare divine gear apart. */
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

/** A piece in the list. */
export class ShenZhuangFenJieLists extends view('divine/shenzhuangfenjielists', {
  grid1: MUIGrid,
  lab1: MUILabel,
  lab2: MUILabel,
  lab3: MUILabel,
  lab4: MUILabel,
  btnHuiShou: MUIButton,
}) {}
