import { MUIButton } from '#engine/ui/base/button';
import { MUICheckBox } from '#engine/ui/base/checkBox';
import { MUIEdit } from '#engine/ui/base/edit';
import { MUIImage } from '#engine/ui/base/image';
import { MUILabel } from '#engine/ui/base/label';
import { MUIPanel } from '#engine/ui/base/panel';
import { MUIProgressBar } from '#engine/ui/base/progressBar';
import { series, view } from '#engine/ui/base/view';

/** The login screen. It also shows the loading progress. */
export class DengLuPanel extends view('login/denglupanel', {
  imgLogo: MUIPanel,
  img2: MUIPanel,
  imgPoint: MUIImage,
  labName: MUILabel,
  labChange: MUILabel,
  imgUser: MUIPanel,
  editName: MUIEdit,
  imgPas: MUIPanel,
  editPassward: MUIEdit,
  btn1: MUIButton,
  labLunTai: MUILabel,
  labBanBen: MUILabel,
  labEngine: MUILabel,
  imgJiaZai1: MUIPanel,
  prog1: MUIProgressBar,
  labNum1: MUILabel,
  labSpeed1: MUILabel,
  labVerse: MUILabel,
}) {}

export class ChooseServerPanel extends view('login/chooseserverpanel', {
  imgTitleBg: MUIPanel,
  sbtnTuiJian: MUICheckBox,
  sbtnYiyou: MUICheckBox,
  btnClose: MUIButton,
}) {}

/** A server in the list of all servers. */
export class ServerList extends view('login/serverlist', {
  sbtn1: MUICheckBox,
  imgPoint: MUIImage,
  imgCue: MUIPanel,
}) {}

/** A server on which the account has a role. */
export class RoleList extends view('login/rolelist', {
  btn1: MUIButton,
  imgPoint: MUIImage,
  labServer: MUILabel,
  imgHead: MUIImage,
  labLevel: MUILabel,
  labName: MUILabel,
}) {}

export class CreateRolePanel extends view('login/createrolepanel', {
  sbtn1: MUICheckBox,
  sbtn2: MUICheckBox,
  imgMan: MUIPanel,
  imgGirl: MUIPanel,
  edit1: MUIEdit,
  img1: MUIPanel,
  btnChange: MUIButton,
  btnCreate: MUIButton,
  btnBack: MUIButton,
  imgAllText: MUIPanel,
  imgName: MUIPanel,
  ...series('imgText', 4, MUIImage),
}) {}
