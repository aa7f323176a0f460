import { MUIButton } from '#engine/ui/base/button';
import { MUILabel } from '#engine/ui/base/label';
import { MUIPanel } from '#engine/ui/base/panel';
import { MUIProgressBar } from '#engine/ui/base/progressBar';
import { series, view } from '#engine/ui/base/view';

/** The lower edge of the main screen: joystick, words, skills. */
export class ShortcutPanel extends view('shortcut/shortcutpanel', {
  handBgImg: MUIPanel,
  hightLightHandImg: MUIPanel,
  imgSkillBg: MUIPanel,
  ...series('skillBtn0', 7, MUIButton),
  btnTab: MUIButton,
  btnJump: MUIButton,
  btnShezhi: MUIButton,
  imgChatBg1: MUIPanel,
  labChat: MUILabel,
  labLv: MUILabel,
  progJindutiao: MUIProgressBar,
  labPing: MUILabel,
}) {}
