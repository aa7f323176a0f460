import { MUIButton } from '#engine/ui/base/button';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { MUIProgressBar } from '#engine/ui/base/progressBar';
import { series, view } from '#engine/ui/base/view';

/** The divine weapons: one in the fire, and its neighbours at both sides. */
export class ShenBingMain extends view('shenbing/shenbingmain', {
  imgBg: MUIImage,
  imgLight: MUIImage,
  imgKuang: MUIImage,
  imgKuang1: MUIImage,
  imgKuang2: MUIImage,
  img1: MUIImage,
  img2: MUIImage,
  img3: MUIImage,
  btnLeft: MUIButton,
  btnRight: MUIButton,
  labShenBing: MUILabel,
  labLv: MUILabel,
  imgJindutiao: MUIProgressBar,
  labNumber: MUILabel,
  labNum3: MUILabel,
  labNum: MUILabel,
  labGongJi: MUILabel,
  labNum1: MUILabel,
  labShangHai: MUILabel,
  labNum2: MUILabel,
  ...series('gridSkill', 2, MUIGrid),
  ...series('labJieSuo', 2, MUILabel),
  ...series('gridFeed', 3, MUIGrid),
  ...series('labFeed', 3, MUILabel),
  imgCue: MUIImage,
  labCaiLiao: MUILabel,
  btn1: MUIButton,
  btn2: MUIButton,
}) {}
