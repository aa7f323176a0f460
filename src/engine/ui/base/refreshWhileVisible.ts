import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { Node } from '#platform/node';

type Refresh = () => unknown;

const callbacks = new Map<object, [node: Node, refresh: Refresh]>();
let isRunning = false;

function OnFrame(): boolean {
  for (const [key, [node, refresh]] of callbacks) {
    if (node.destroyed) callbacks.delete(key);
    else if (node.parent?.isVisibleInScene) CallRefresh(key, refresh);
  }
  isRunning = callbacks.size > 0;
  return !isRunning;
}

function CallRefresh(key: object, refresh: Refresh): void {
  try {
    // It may have been replaced meanwhile.
    if (refresh() === true && callbacks.get(key)?.[1] === refresh) callbacks.delete(key);
  } catch (error) {
    Fq.Error(ErrorText('RefreshWhileVisible', error));
  }
}

/**
 * Calls `refresh` in every frame in which the node's parent is visible, until it returns true or the node is destroyed.
 * A key has one callback: another replaces it, null removes it.
 */
export function RefreshWhileVisible(node: Node, refresh: Refresh | null, key: object = node): void {
  if (!refresh) {
    callbacks.delete(key);
    return;
  }
  callbacks.set(key, [node, refresh]);
  if (!isRunning) TimerUtil.TimeUpdate(OnFrame);
  isRunning = true;
}
