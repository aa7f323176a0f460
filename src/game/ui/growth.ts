import { MUIButton } from '#engine/ui/base/button';
import { MUICheckBox } from '#engine/ui/base/checkBox';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { MUIPanel } from '#engine/ui/base/panel';
import { MUIProgressBar } from '#engine/ui/base/progressBar';
import { series, view } from '#engine/ui/base/view';
import { gearSlotControls } from './gearPlaces';

/** A growth line has advanced: its new look, and by how much its attributes have risen. */
export class JinJieMain extends view('growth/jinjiemain', {
  imgBg: MUIImage,
  imgLight: MUIImage,
  imgBird: MUIImage,
  imgMoon: MUIImage,
  imgModel: MUIImage,
  imgTitle: MUIImage,
  labName: MUILabel,
  labFight: MUILabel,
  labAtk1: MUILabel,
  labDef1: MUILabel,
  labHp1: MUILabel,
  labFight1: MUILabel,
  labAtk11: MUILabel,
  labAtk111: MUILabel,
  labAtk1111: MUILabel,
  imgUp: MUIImage,
  imgUp1: MUIImage,
  imgUp11: MUIImage,
  imgUp111: MUIImage,
  ...series('panNumber', 4, MUIPanel),
  ...series('labWords', 4, MUILabel),
  btnYes: MUIButton,
}) {}

/** Details of a blessing: its amount, its effect, and when it is lost. */
export class ZhufuzhiInfo extends view('growth/zhufuzhiinfo', {
  btnClose: MUIButton,
  btnJixu: MUIButton,
  btnShaohou: MUIButton,
  labCue: MUILabel,
  labRate: MUILabel,
  labTime: MUILabel,
  progJindutiao: MUIProgressBar,
  imgBg1: MUIImage,
  gridItem: MUIGrid,
}) {}

/** A skill of a growth line, with its effect now and at the next level. */
export class JiNengShengJi extends view('growth/jinengshengji', {
  btnClose: MUIButton,
  btn1: MUIButton,
  grid1: MUIGrid,
  grid2: MUIGrid,
  lab1: MUILabel,
  lab2: MUILabel,
  labZuo: MUILabel,
  labYou: MUILabel,
  labCue1: MUILabel,
}) {}

/** Details of a skill. */
export class SkillTips extends view('growth/skilltips', {
  btnClose: MUIButton,
  gridIcon: MUIGrid,
  labName: MUILabel,
  labSkillCue: MUILabel,
  labCue: MUILabel,
  imgXian1: MUIImage,
  labCue1: MUILabel,
}) {}

const pill = {
  btnClose: MUIButton,
  btnGo: MUIButton,
  gridIcon: MUIGrid,
  labName: MUILabel,
  labNum: MUILabel,
  labNum1: MUILabel,
  labCue1: MUILabel,
  labCue2: MUILabel,
  labCue6: MUILabel,
  labjichu: MUILabel,
} as const;

/** The potential pill of a growth line, and its effect so far. */
export class QiannengdanTips extends view('growth/qiannengdantips', {
  ...pill,
  labGongji: MUILabel,
  labGongji1: MUILabel,
  labFangyu: MUILabel,
  labFangyu1: MUILabel,
  labHp: MUILabel,
  labHp1: MUILabel,
}) {}

/** The transformation pill, which raises all attributes of a growth line. */
export class HuanhuadanTips extends view('growth/huanhuadantips', pill) {}

/** The sources of a growth line's material. */
export class RidepanelGetRoute extends view('growth/ridepanelgetroute', {
  btnClose: MUIButton,
  btnOk: MUIButton,
  labCue: MUILabel,
  ...series('panWay', 5, MUIPanel),
  ...series('btnWay', 5, MUIButton),
}) {}

/** The book boy's window, with the growth lines that belong to him. */
export class ShuTongPanel extends view('growth/shutongpanel', {
  btnClose: MUIButton,
  sbtnShutong: MUICheckBox,
  sbtnZuoqi: MUICheckBox,
  sbtnJianling: MUICheckBox,
  sbtnZhaoshi: MUICheckBox,
  labJiaose: MUILabel,
  labRide: MUILabel,
  labJianling: MUILabel,
  labZhaoshi: MUILabel,
  imgTitleSt: MUIImage,
  imgTitleBq: MUIImage,
  imgTitleJl: MUIImage,
  imgTitleZs: MUIImage,
  imgWarn: MUIImage,
  imgBg: MUIImage,
}) {}

/** The book boy with his gear. */
export class ShutongEquipPanel extends view('growth/shutongequippanel', {
  btn1: MUIButton,
  btnRise: MUIButton,
  imgModel: MUIImage,
  labName: MUILabel,
  labNumber: MUILabel,
  labAttack: MUILabel,
  labDef: MUILabel,
  labHp: MUILabel,
  labBaoji_Value: MUILabel,
  labBaoji1_Value: MUILabel,
  labJiacheng_Value: MUILabel,
  labJianmian_Value1: MUILabel,
  ...gearSlotControls,
}) {}

/** Offers a recharge when the player has too little gold for a purchase. */
export class RechargeCue extends view('growth/rechargecue', {
  btnClose: MUIButton,
  labCue: MUILabel,
  labCue1: MUILabel,
  btnGo: MUIButton,
}) {}
