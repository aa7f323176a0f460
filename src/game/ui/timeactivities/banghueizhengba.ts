import { MUIButton } from '#engine/ui/base/button';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { view } from '#engine/ui/base/view';

/** The city war: the cities' banners, each with the guild that holds it. */
export class BanghuiZhengbaMain extends view('timeactivities/banghueizhengba/banghuizhengbamain', {
  btn1: MUIButton,
  btn2: MUIButton,
  btn3: MUIButton,
  btn31: MUIButton,
  /** The light behind the chosen banner. */
  imgChosen: MUIImage,
  btnGo: MUIButton,
  gridAward: MUIGrid,
  labTime: MUILabel,
  labName: MUILabel,
  labCue: MUILabel,
  labCue1: MUILabel,
  labCue2: MUILabel,
  labCue3: MUILabel,
  labCue4: MUILabel,
  imgModel: MUIImage,
  imgBox: MUIImage,
  imgBox1: MUIImage,
  imgBox2: MUIImage,
  imgBox3: MUIImage,
  labGot: MUILabel,
  labGot1: MUILabel,
  labGot2: MUILabel,
  labGot3: MUILabel,
  lab3: MUILabel,
  imgTips: MUIImage,
  btnOut: MUIButton,
  btnWenhao: MUIButton,
  labWangcheng: MUILabel,
  labQinglong: MUILabel,
  labBaihu: MUILabel,
  labBaihu1: MUILabel,
  labChengzhu: MUILabel,
}) {}
