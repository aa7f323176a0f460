import { MUIButton } from '#engine/ui/base/button';
import { MUICheckBox } from '#engine/ui/base/checkBox';
import { MUIGrid } from '#engine/ui/base/grid';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { MUIPanel } from '#engine/ui/base/panel';
import { MUIProgressBar } from '#engine/ui/base/progressBar';
import { series, view } from '#engine/ui/base/view';

/** The settings: four pages. */
export class SettingPanel extends view('setting/settingpanel', {
  btnClose: MUIButton,
  sbtnGuaji: MUICheckBox,
  sbtnXitong: MUICheckBox,
  sbtnChat: MUICheckBox,
  sbtnZhanghao: MUICheckBox,
  imgModel: MUIImage,
  imgBg: MUIImage,
}) {}

/** Settings of auto-fight. */
export class GuajiSettingMain extends view('setting/guajisettingmain', {
  sbtnGouxuan: MUICheckBox,
  ...series('sbtnGouxuan', 9, MUICheckBox),
  btnON: MUIButton,
  btnOFF: MUIButton,
  btnON1: MUIButton,
  btnOFF1: MUIButton,
  labFuhuo1: MUILabel,
  labNumber: MUILabel,
  btnJia: MUIButton,
  imgTeam: MUIPanel,
}) {}

/** Settings of sound, of other players' figures, and of invitations. */
export class SystemSettingMain extends view('setting/systemsettingmain', {
  sbtnGouxuan: MUICheckBox,
  ...series('sbtnGouxuan', 7, MUICheckBox),
  sbtnGouxuan9: MUICheckBox,
  sbtnGouxuan10: MUICheckBox,
  sbtnGouxuan11: MUICheckBox,
  sbtnGouxuan12: MUICheckBox,
  imgTrack: MUIPanel,
  img1: MUIImage,
  progJindutiao: MUIProgressBar,
  imgTrack1: MUIPanel,
  img2: MUIImage,
  progJindutiao1: MUIProgressBar,
  labRate1: MUILabel,
  labCue: MUILabel,
}) {}

/** Which chat channels are shown, and which play voice messages automatically. */
export class ChatSettingMain extends view('setting/chatsettingmain', {
  sbtnGouxuan: MUICheckBox,
  ...series('sbtnGouxuan', 12, MUICheckBox),
}) {}

export class AccountSettingMain extends view('setting/accountsettingmain', {
  imgHead: MUIImage,
  labName: MUILabel,
  labFuwuqi: MUILabel,
  btnQiehuan2: MUIButton,
  btnWeihu: MUIButton,
}) {}

/** Shows what offline hunting has earned. */
export class TuojiguaMain extends view('setting/tuojiguamain', {
  btnClose: MUIButton,
  imgModel: MUIImage,
  imgList: MUIImage,
  imgLight: MUIImage,
  labCue: MUILabel,
  labCue1: MUILabel,
  labCue2: MUILabel,
  labCue4: MUILabel,
  btnSeting: MUIButton,
  btnYep: MUIButton,
}) {}

/** One kind of item that was found. */
export class TuojiguaItem extends view('setting/tuojiguaitem', { gridItem: MUIGrid, labCue3: MUILabel }) {}
