import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { Node } from '#platform/node';

type Refresh = () => unknown;

const refreshing = new Map<Node, Refresh>();
let isRunning = false;

function OnFrame(): boolean {
  for (const [node, refresh] of refreshing) {
    if (node.destroyed) refreshing.delete(node);
    else if (node.parent?.isVisibleInScene) Call(node, refresh);
  }
  isRunning = refreshing.size > 0;
  return !isRunning;
}

function Call(node: Node, refresh: Refresh): void {
  try {
    // It may have been replaced meanwhile.
    if (refresh() === true && refreshing.get(node) === refresh) refreshing.delete(node);
  } catch (error) {
    Fq.Error(ErrorText('WhileSeen', error));
  }
}

/**
 * Calls `refresh` in every frame in which the node's parent is visible, until it returns true or the node is destroyed.
 * A node has one callback: another replaces it, null removes it.
 */
export function WhileSeen(node: Node, refresh: Refresh | null): void {
  if (!refresh) {
    refreshing.delete(node);
    return;
  }
  refreshing.set(node, refresh);
  if (!isRunning) TimerUtil.TimeUpdate(OnFrame);
  isRunning = true;
}
