import type { Widget } from '#engine/ui/base/widget';
import { TouchPhase } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { ServerList } from '#game/ui/login';
import type { Touch } from '#platform/touch';
import { GameConfig, type ServerRecord } from '../../../gameConfig';

const maintenance = 2;
/** A server is new for so many days. */
const newDays = 7;
/** A finger that has moved farther up or down wanted to scroll. */
const slip = 20;

const IsNew = ({ OPENDAYS }: ServerRecord) => Boolean(OPENDAYS) && OPENDAYS! <= newDays;

/** The lamp of a server's state. */
export function StateMark(server: ServerRecord): string {
  const mark = server.STATE === maintenance ? 4 : IsNew(server) ? 1 : 3;
  return `other/denglu/image/point/dian${mark}.png`;
}

/** A tap chooses the server; the list beneath may be dragged by the same button. */
export function ChooseOnTap(button: Widget, server: () => ServerRecord | null): void {
  button.isSwallowTouches = false;
  button.OnTouchPhase((_, phase, touch: Touch) => {
    const chosen = server();
    if (phase !== TouchPhase.Ended || !chosen || Math.abs(touch.y - touch.startY) > slip) return;
    Mgr.login.loginPanel?.ChangeSever(button, chosen);
    Mgr.uiMgr.HidePanelByType('ChooseServerPanelExt');
  });
}

/** A server in the list of all. */
export class ServerListExt extends ServerList {
  private server: ServerRecord | null = null;

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(false);
    ChooseOnTap(this.sbtn1, () => this.server);
  }

  SetData(server: ServerRecord): void {
    this.server = server;
    this.sbtn1.SetButtonState(server === GameConfig.current ? 'check' : 'uncheck');
    this.sbtn1.SetText(server.NAME);
    this.imgPoint.SetImage(StateMark(server));
    this.imgCue.visible = IsNew(server);
  }
}
