import { MUIButton } from '#engine/ui/base/button';
import { MUICheckBox } from '#engine/ui/base/checkBox';
import { MUIEdit } from '#engine/ui/base/edit';
import { MUILabel } from '#engine/ui/base/label';
import { MUIScrollPanel } from '#engine/ui/base/scrollPanel';
import { series, view } from '#engine/ui/base/view';

/** For developers: a command line, buttons for frequent commands, and the log. */
export class DebugPanel extends view('debug/debugpanel', {
  btnClose: MUIButton,
  btnCode: MUICheckBox,
  btnCommand: MUICheckBox,
  btnLog: MUICheckBox,
  scrpanPanel: MUIScrollPanel,
  editCode: MUIEdit,
  btnRunCode: MUIButton,
  labAnswer: MUILabel,
  scrpanGM: MUIScrollPanel,
  btnLevel: MUIButton,
  ...series('btnQuick', 7, MUIButton),
  scrpanLog: MUIScrollPanel,
  labLog: MUILabel,
}) {}
