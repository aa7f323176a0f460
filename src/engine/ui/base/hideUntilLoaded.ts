import { ToolBase } from '#engine/tool/toolBase';
import { events, frameEvents } from '#platform/events';
import type { Node } from '#platform/node';
import { Text } from '#platform/text';
import { touches } from '#platform/touch';
import { LoadingSign } from './loadingSign';
import { MUIPanel } from './panel';
import { PanelLayer } from './panelEnums';
import { minBackgroundArea } from './uiPicture';
import { UIRes } from './uiRes';

/** A sign appears if the pictures take longer, and the player waits for them. */
const signDelayMs = 500;
/** After this time the window is drawn even if small pictures are missing. */
const maxWaitMs = 2500;
/**
 * After this time it is drawn even without its background, though its texts lie over the map then. One that opens by
 * itself only waits for `maxWaitMs`: its choice may be open for some seconds only.
 */
const maxBackgroundWaitMs = 20_000;

const waitingPanels = new WeakSet<MUIPanel>();

function LayOutTexts(node: Node): void {
  if (!node.visible) return;
  if (node instanceof Text) node.layOut();
  node.children.forEach(LayOutTexts);
}

/**
 * Whether the player has opened the panel, or the panel or its veil covers the game. Strips may appear by themselves
 * during a fight.
 */
const IsWaitedFor = (panel: MUIPanel): boolean =>
  !touches.isUnexpected(panel) || !!panel.modelPanel || panel.width * panel.height >= minBackgroundArea;

/**
 * Draws an open window or page only when its pictures have loaded, so that they don't appear one by one. The wait ends
 * when it closes. The main screen is drawn at once.
 */
export function HideUntilLoaded(panel: MUIPanel): void {
  if (waitingPanels.has(panel) || panel.showLayerType === PanelLayer.FIX) return;
  const start = ToolBase.GetTimer();
  const IsWaiting = () => {
    const elapsedMs = ToolBase.GetTimer() - start;
    const maxMs = panel.opensByItself ? maxWaitMs : maxBackgroundWaitMs;
    if (panel.destroyed || elapsedMs >= maxMs) return false;
    return UIRes.IsLoadingWithin(panel, elapsedMs < maxWaitMs ? 0 : minBackgroundArea);
  };
  if (!IsWaiting()) return;
  panel.isDrawn = false;
  waitingPanels.add(panel);
  let sign: LoadingSign | null = null;
  let areTextsLaidOut = false;
  const End = () => {
    Stop();
    waitingPanels.delete(panel);
    sign?.destroy();
    if (!panel.destroyed) panel.isDrawn = true;
  };
  // After all callbacks of the frame, which is then drawn with the window.
  const Stop = events.on(frameEvents.afterUpdate, () => {
    if (!IsWaiting()) {
      End();
      return;
    }
    // The first frame with the window is the longest, and the player waits for it.
    if (!areTextsLaidOut) LayOutTexts(panel);
    areTextsLaidOut = true;
    const isVisible = panel.isVisibleInScene;
    const isSignDue = ToolBase.GetTimer() - start >= signDelayMs && IsWaitedFor(panel);
    if (!sign && isVisible && isSignDue) sign = ShowSign(panel);
    if (sign) {
      sign.visible = isVisible;
      if (sign.z !== panel.z) sign.z = panel.z;
    }
  });
  MUIPanel.CallOnClose(panel, End);
}

/** Shows the sign in the middle of the panel. A window can be left by it; around a page the window's own button works. */
function ShowSign(panel: MUIPanel): LoadingSign {
  const canLeave = panel.closeHandler && (panel.backControl || panel.isClosePanel);
  const sign = new LoadingSign(canLeave ? () => panel.GoBack() : null);
  sign.setPosition(panel.x + panel.width / 2, panel.y + panel.height / 2);
  panel.parent!.addChild(sign);
  // A tap that was meant for what was there before doesn't count.
  touches.markChanged(sign);
  touches.markUnexpected(sign);
  return sign;
}
