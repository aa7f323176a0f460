import { EnumActionType } from '#engine/animation/animationDefine';
import { Mgr } from '#game/main/mgr';
import { director } from '#platform/director';
import type { Node } from '#platform/node';
import { touches } from '#platform/touch';
import '../src/main';

/** What passes by too quickly to be asked for. */
const seen: string[] = [];

function note(what: string, isNow: unknown): void {
  if (isNow && seen.at(-1) !== what) seen.push(what);
}

/** Goes on until the player stands on his first map. */
function watch(): void {
  if (play.isFree()) {
    Reflect.deleteProperty(Mgr.task, 'AutoTask');
    return;
  }
  requestAnimationFrame(watch);
  const { login, map, mainPlayer, npc, task } = Mgr;
  if (!login) return;
  // Here his first steps are his own: no task takes him along, and nobody who has something to tell stands before the joystick.
  task.AutoTask = () => {};
  npc.ShowTaskPanel = () => false;
  note('loading', login.loginPanel?.isVisibleInScene && login.loginPanel.imgJiaZai1.visible);
  note('falling', map.flyInMapEndTimer && mainPlayer?.CheckState(EnumActionType.JUMP_SKY2));
}

/** Where in the page a point of the stage lies. */
function inPage({ x, y }: { x: number; y: number }): { x: number; y: number } {
  const { canvas, scale } = director.screen!;
  return { x: x * scale, y: canvas.clientHeight - y * scale };
}

const play = {
  Mgr,
  seen,
  inPage,
  /** The middle of something that can be seen. */
  middle: (node: Node) => inPage(node.toWorld(node.width / 2, node.height / 2)),
  /** A little above somebody's feet. */
  body: (node: Node) => inPage(node.parent!.toWorld(node.x, node.y + 40)),
  /** Whoever looks before he presses is heard. */
  isSettled({ x, y }: { x: number; y: number }) {
    const { canvas, scale } = director.screen!;
    return touches.isSettled(director.scene!, x / scale, (canvas.clientHeight - y) / scale);
  },
  isFree: () => !!Mgr.mainPlayer && Mgr.sceneAction.oCtrlObject === Mgr.mainPlayer,
  cell: () => Mgr.mainPlayer!.GetGridPt(),
};
export type Play = typeof play;
Object.assign(window, { play });
watch();
