import { MUIButton } from '#engine/ui/base/button';
import { MUICheckBox } from '#engine/ui/base/checkBox';
import { MUIEdit } from '#engine/ui/base/edit';
import { MUILabel } from '#engine/ui/base/label';
import { MUIScrollPanel } from '#engine/ui/base/scrollPanel';
import { view } from '#engine/ui/base/view';

/** For developers: a command line, a button that raises the level, and the log. */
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
  scrpanLog: MUIScrollPanel,
  labLog: MUILabel,
}) {}
