import { Fq } from '#engine/tool/fq';
import { Profiler } from '#engine/tool/profiler';
import { ErrorText } from '#engine/tool/toolBase';
import { type MUICheckBox, STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { Mgr } from '#game/main/mgr';
import { DebugPanel } from '#game/ui/debug';
import { log } from '#platform/log';
import { RunDebugCommand } from './commandReader';

const levelsPerTap = 5;
const maxLogLines = 60;

/** The debug window (`&debugpanel`), for developers and for operators of a server. */
export class DebugPanelExt extends DebugPanel {
  morvelnum = 1;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  private get _tabs(): readonly MUICheckBox[] {
    return [this.btnCode, this.btnCommand, this.btnLog];
  }

  override Init(): void {
    super.Init();
    for (const tab of this._tabs) tab.OnClick(() => this.ChangePanel(tab));
    this.btnRunCode.OnClick(() => this._RunCommand());
    this.btnLevel.OnClick(() => Mgr.gm.SendReqGmCommandMessage(`&mvzd ${this.morvelnum++} ${levelsPerTap}`));
    this.editCode.setPlaceHolder('see player.mainPlayer.name');
    this.labAnswer.SetText(RunDebugCommand(''));
    this.ChangePanel(this.btnCode);
  }

  ChangePanel(tab: MUICheckBox): void {
    for (const one of this._tabs) one.SetButtonState(one === tab ? STATE_CHECK : STATE_UNCHECK);
    this.scrpanPanel.visible = this.btnRunCode.visible = tab === this.btnCode;
    this.scrpanGM.visible = tab === this.btnCommand;
    this.scrpanLog.visible = tab === this.btnLog;
    if (tab === this.btnLog) this._ShowLog();
  }

  private _ShowLog(): void {
    const text = Profiler.GetLogStr(true);
    log(text);
    this.labLog.SetText(text.split('\n').slice(-maxLogLines).join('\n') || '没有慢帧');
    this.scrpanLog.FitContent();
  }

  private _RunCommand(): void {
    const line = this.editCode.GetText();
    if (!line) return;
    try {
      this.labAnswer.SetText(RunDebugCommand(line));
    } catch (error) {
      Fq.Error(ErrorText(`执行代码异常：${line}`, error));
    }
  }
}
