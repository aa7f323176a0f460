import { EnumActionType } from '#engine/animation/animationDefine';
import { Mgr } from '#game/main/mgr';
import { director } from '#platform/director';
import type { Node } from '#platform/node';
import { touches } from '#platform/touch';
import '../src/main';

/** The screens that have appeared, in order. Some close too soon for a test to poll for them. */
const shownScreens: string[] = [];

function noteScreen(what: string, isNow: unknown): void {
  if (isNow && shownScreens.at(-1) !== what) shownScreens.push(what);
}

/** Keeps the player in place and notes screens in each frame, until the player can move on the first map. */
function keepInPlace(): void {
  if (play.canMove()) {
    Reflect.deleteProperty(Mgr.task, 'AutoTask');
    return;
  }
  requestAnimationFrame(keepInPlace);
  const { login, map, mainPlayer, npc, task } = Mgr;
  if (!login) return;
  // Until the player can move, automatic questing must not lead it away.
  task.AutoTask = () => {};
  // Also later no conversation may cover the joystick. To try quests by hand: `delete play.Mgr.npc.ShowTaskPanel`.
  npc.ShowTaskPanel = () => false;
  noteScreen('loading', login.loginPanel?.isVisibleInScene && login.loginPanel.imgJiaZai1.visible);
  noteScreen('falling', map.flyInMapEndTimer && mainPlayer?.CheckState(EnumActionType.JUMP_SKY2));
}

const inPage = director.pagePointOf;

const play = {
  Mgr,
  shownScreens,
  inPage,
  /** The centre of a visible node. */
  centerOf: (node: Node) => inPage(node.toWorld(node.width / 2, node.height / 2)),
  /** A point on a figure's body, a little above the feet. */
  bodyPointOf: (node: Node) => inPage(node.parent!.toWorld(node.x, node.y + 40)),
  /** True if nothing at this point of the page has moved for a moment: only then does a touch on it count. */
  isSettled(spot: { x: number; y: number }) {
    const { x, y } = director.stagePointOf(spot);
    return touches.isSettled(director.scene!, x, y);
  },
  /** True if a touch at this point of the page reaches the map: no button or window lies over it. */
  reachesMap(spot: { x: number; y: number }) {
    const { x, y } = director.stagePointOf(spot);
    const listeners = touches.listenersUnder(director.scene!, x, y);
    const above = listeners.slice(
      0,
      listeners.findIndex(({ node }) => node === Mgr.sceneLayer.oSceneRoot),
    );
    return !above.some(({ node, listener }) => listener.swallow && node.covers(x, y));
  },
  canMove: () => !!Mgr.mainPlayer && Mgr.sceneAction.oCtrlObject === Mgr.mainPlayer,
  ownCell: () => Mgr.mainPlayer!.GetGridPt(),
};
export type Play = typeof play;
Object.assign(window, { play });
keepInPlace();
