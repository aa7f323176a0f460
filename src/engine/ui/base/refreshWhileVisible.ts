import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { Node } from '#platform/node';

type Refresh = () => unknown;

const callbacks = new Map<Node, Refresh>();
let isRunning = false;

function OnFrame(): boolean {
  for (const [node, refresh] of callbacks) {
    if (node.destroyed) callbacks.delete(node);
    else if (node.parent?.isVisibleInScene) CallRefresh(node, refresh);
  }
  isRunning = callbacks.size > 0;
  return !isRunning;
}

function CallRefresh(node: Node, refresh: Refresh): void {
  try {
    // It may have been replaced meanwhile.
    if (refresh() === true && callbacks.get(node) === refresh) callbacks.delete(node);
  } catch (error) {
    Fq.Error(ErrorText('RefreshWhileVisible', error));
  }
}

/**
 * Calls `refresh` in every frame in which the node's parent is visible, until it returns true or the node is destroyed.
 * A node has one callback: another replaces it, null removes it.
 */
export function RefreshWhileVisible(node: Node, refresh: Refresh | null): void {
  if (!refresh) {
    callbacks.delete(node);
    return;
  }
  callbacks.set(node, refresh);
  if (!isRunning) TimerUtil.TimeUpdate(OnFrame);
  isRunning = true;
}
