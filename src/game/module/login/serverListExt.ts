import type { Widget } from '#engine/ui/base/widget';
import { TouchPhase } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { ServerList } from '#game/ui/login';
import type { Touch } from '#platform/touch';
import { GameConfig, type ServerRecord } from '../../../gameConfig';

const maintenanceState = 2;
/** A server counts as new for so many days. */
const newServerDays = 7;
/** If the finger has moved farther up or down, it has scrolled the list. */
const maxTapMovePx = 20;

const IsNewServer = ({ OPENDAYS }: ServerRecord) => Boolean(OPENDAYS) && OPENDAYS! <= newServerDays;

/** Url of the dot that shows a server's state. */
export function StateDotUrl(server: ServerRecord): string {
  const mark = server.STATE === maintenanceState ? 4 : IsNewServer(server) ? 1 : 3;
  return `other/denglu/image/point/dian${mark}.png`;
}

/** A tap on the button chooses the server. The list below can still be dragged. */
export function ChooseOnTap(button: Widget, getServer: () => ServerRecord | null): void {
  button.isSwallowTouches = false;
  button.OnTouchPhase((_, phase, touch: Touch) => {
    const chosenServer = getServer();
    if (phase !== TouchPhase.Ended || !chosenServer || Math.abs(touch.y - touch.startY) > maxTapMovePx) return;
    Mgr.login.loginPanel?.ChangeSever(button, chosenServer);
    Mgr.uiMgr.HidePanelByType('ChooseServerPanelExt');
  });
}

/** A card for one of all servers. */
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
    this.imgPoint.SetImage(StateDotUrl(server));
    this.imgCue.visible = IsNewServer(server);
  }
}
