import { MUIButton } from '#engine/ui/base/button';
import { MUICheckBox } from '#engine/ui/base/checkBox';
import { MUIImage } from '#engine/ui/base/image';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { MUILabel } from '#engine/ui/base/label';
import { view } from '#engine/ui/base/view';

/** The small map, and beside it the buttons of timed events, promotions and other features. */
export class MiniMapPanel extends view('activities/minimappanel', {
  imgMap: MUIImage,
  imgHero: MUIImage,
  btnMap: MUIButton,
  labMap: MUILabel,
  labPos: MUILabel,
  sbtnShousuo: MUICheckBox,
  imgSC1: MUIImage,
  imgRows: MUIImage,
  imgBtnBg: MUIImage,
  btnShouchong: MUIButton,
  btnVip: MUIButton,
  btnKaifu: MUIButton,
  btnWordboss: MUIButton,
  btnTanwei: MUIButton,
  btnDanren: MUIButton,
  btnDuoren: MUIButton,
  btnTouzi: MUIButton,
  btnShop: MUIButton,
  btnQiri: MUIButton,
  btnXunbao: MUIButton,
  btnFuliDating: MUIButton,
  btnPaihangbang: MUIButton,
  imgSC: MUIImage,
  imgKF: MUIImage,
  imgGuildWarn: MUIImage,
  imgGuildWarn1: MUIImage,
  btnCike: MUIButton,
  imgBg: MUIImage,
  imgMorvelNum: MUIImageLabel,
  btnDating: MUIButton,
  imgDi: MUIImage,
  labCurActivity: MUILabel,
  imgNewfuncBg: MUIImage,
  btnGongnengkaiqi: MUIButton,
  labNewfuncTitle: MUILabel,
  labNewfuncCond: MUILabel,
  imgBg3: MUIImage,
  btnOut: MUIButton,
  labTime: MUILabel,
}) {}
