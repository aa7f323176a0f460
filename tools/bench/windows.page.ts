import type { MUIButton } from '#engine/ui/base/button';
import { MUIPanel } from '#engine/ui/base/panel';
import { TouchPhase } from '#engine/ui/base/widget';
import { activityButtons, footButtons } from '#game/main/mainButtons';
import { Mgr } from '#game/main/mgr';
import { events, frameEvents } from '#platform/events';
import type { Node } from '#platform/node';
import type { Touch } from '#platform/touch';
import '../visit.page';

/** How long a finger stays on a button. */
const pressMs = 80;

const gl = WebGL2RenderingContext.prototype;
// Without a graphics card, drawing takes longer than everything that is measured here.
gl.drawElements = () => {};
gl.drawElementsInstanced = () => {};
/** Uploaded in place of pictures: a desktop's browser must convert their colors, which takes longer than the upload. */
const blankPixels = new Uint8Array(2 ** 25);
const { texImage2D } = gl;
gl.texImage2D = function (this: WebGL2RenderingContext, ...args: any[]) {
  const [, , , width, height, , , , picture] = args;
  if (picture instanceof ImageBitmap) args[8] = blankPixels.subarray(0, width * height * 4);
  (texImage2D as (...given: unknown[]) => void).apply(this, args);
} as typeof texImage2D;

const pause = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds));
const drawnFrame = () =>
  new Promise<void>((done) => {
    const stop = events.on(frameEvents.afterDraw, () => {
      stop();
      done();
    });
  });

/** Returns true unless the window or one of its pages is waiting for pictures. */
const isDrawn = (node: Node): boolean =>
  !node.visible || (!(node instanceof MUIPanel && !node.isDrawn) && node.children.every(isDrawn));

const findButton = (name: string): MUIButton =>
  [Mgr.player.shortPanel, Mgr.map.miniMapPanel]
    .map((panel) => (panel as unknown as Record<string, MUIButton>)[name])
    .find((button) => button)!;

const windowOpening = {
  findButtonNames() {
    Mgr.map.miniMapPanel!.ShowAllFunction();
    const names = [...footButtons, ...activityButtons.flat()].map(({ buttonName }) => buttonName);
    return names.filter((name) => findButton(name).visible);
  },

  /**
   * Taps a button of the main screen, and closes its window later. Returns the milliseconds from the end of the tap
   * until the window is seen.
   */
  async measureMs(buttonName: string): Promise<number> {
    const button = findButton(buttonName);
    button.TouchCallback(TouchPhase.Began, {} as Touch);
    await pause(pressMs);
    const start = performance.now();
    button.TouchCallback(TouchPhase.Ended, {} as Touch);
    button.ClickCallback({} as Touch);
    // Some windows open with the server's answer.
    do await drawnFrame();
    while (!Mgr.uiMgr.VisibleWindows().length || !Mgr.uiMgr.VisibleWindows().every(isDrawn));
    const openingMs = performance.now() - start;
    await pause(300);
    Mgr.uiMgr.HideWindows();
    await pause(300);
    return openingMs;
  },
};
export type WindowOpening = typeof windowOpening;
Object.assign(window, { windowOpening });
