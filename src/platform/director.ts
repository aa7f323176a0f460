import { Container, type WebGLRenderer } from 'pixi.js';
import { actions } from './actionRunner';
import { runPosted } from './callbackQueue';
import { events, frameEvents } from './events';
import { HiddenClock } from './hiddenClock';
import { listenToKeys } from './keyboard';
import type { Node } from './node';
import type { Scene } from './scene';
import type { Texture } from './texture';
import { touches } from './touch';
import { updates } from './updates';
import { designSize, winSize } from './winSize';

type RendererModule = typeof import('./renderer');

/** The canvas, its renderer and the page's event listeners. They exist only in a browser, between `start` and `end`. */
interface Display {
  canvas: HTMLCanvasElement;
  renderer: WebGLRenderer;
  rendererModule: RendererModule;
  listenerController: AbortController;
}

const stage = new Container();
const hiddenClock = new HiddenClock(() => runFrame(performance.now(), false));
let display: Display | null = null;
let frameRequest = 0;
let lastTime = 0;
let lastDrawTime = 0;
let wasLastFrameDrawn = false;
/** Stretches `director.minFrameMs` where drawing is slow. */
let paceFactor = 1;
let statsPanel: HTMLElement | null = null;
let countedFrames = 0;
let countedSince = 0;

const emitAfterVisit = () => events.emit(frameEvents.afterVisit);

function runFrame(now: number, isDrawn: boolean): void {
  const dt = Math.max(0, (now - lastTime) / 1000);
  lastTime = now;
  director.step(dt);
  if (isDrawn && display) {
    display.rendererModule.drawStage(display.renderer, stage, emitAfterVisit);
    touches.noteDrawnFrame();
  } else emitAfterVisit();
  events.emit(frameEvents.afterDraw);
  if (statsPanel && isDrawn) countFrame(now);
}

function countFrame(now: number): void {
  countedFrames++;
  if (now - countedSince < 500) return;
  statsPanel!.textContent = `${Math.round((countedFrames * 1000) / (now - countedSince))} fps`;
  countedFrames = 0;
  countedSince = now;
}

function loop(now: number): void {
  frameRequest = requestAnimationFrame(loop);
  if (display!.renderer.resolution !== devicePixelRatio) fitWindow();
  // Without a graphics card, the frame after a drawn one is late. Then fewer are drawn, to leave time for other work.
  if (wasLastFrameDrawn) paceFactor = Math.min(Math.max(((now - lastDrawTime) / 17) ** 2, 1), 10);
  const isDue = now - lastDrawTime >= director.minFrameMs * paceFactor;
  wasLastFrameDrawn = isDue;
  if (isDue) lastDrawTime = now;
  runFrame(now, isDue);
}

/** Starts the frame loop. A hidden page gets no frames, so a worker's timer drives it meanwhile. */
function startLoop(): void {
  cancelAnimationFrame(frameRequest);
  hiddenClock.stop();
  if (document.hidden) hiddenClock.start();
  else frameRequest = requestAnimationFrame(loop);
}

function fitWindow(): void {
  const { canvas, renderer } = display!;
  const { clientWidth: width, clientHeight: height } = canvas.parentElement!;
  if (!width || !height) return;
  const scale = Math.min(width / designSize.width, height / designSize.height);
  renderer.resize(width, height, devicePixelRatio);
  // Rounded, so that the side that fits exactly has its exact length.
  winSize.width = Math.max(designSize.width, Math.round((width / scale) * 1000) / 1000);
  winSize.height = Math.max(designSize.height, Math.round((height / scale) * 1000) / 1000);
  stage.scale.set(scale);
  stage.y = height;
  director.scene?.setContentSize(winSize.width, winSize.height);
  events.emit('resize', { ...winSize });
}

/** Replaces the page's loading picture by the canvas, when the first scene runs. */
function showCanvas(canvas: HTMLCanvasElement): void {
  canvas.style.visibility = '';
  canvas.parentElement!.querySelector('figure')?.remove();
}

function listenToPage({ canvas, listenerController: { signal } }: Display): void {
  const stagePointOf = (event: MouseEvent): [x: number, y: number] => {
    const box = canvas.getBoundingClientRect();
    return [(event.clientX - box.left) / stage.scale.x, (box.bottom - event.clientY) / stage.scale.y];
  };
  const on = <K extends keyof HTMLElementEventMap>(name: K, call: (event: HTMLElementEventMap[K]) => void) =>
    canvas.addEventListener(name, call, { signal });
  on('pointerdown', (event) => {
    if (event.button > 0 || !director.scene) return;
    canvas.setPointerCapture(event.pointerId);
    touches.begin(director.scene, event.pointerId, ...stagePointOf(event), event.timeStamp);
  });
  on('pointermove', (event) => touches.move(event.pointerId, ...stagePointOf(event)));
  on('pointerup', (event) => {
    const field = document.activeElement as HTMLElement | null;
    touches.end(event.pointerId, ...stagePointOf(event));
    // A tap takes the focus from a text field, unless the tap has just opened another.
    if (document.activeElement === field) field?.blur();
  });
  on('pointercancel', (event) => touches.cancel(event.pointerId));
  on('wheel', (event) => {
    const [x, y] = stagePointOf(event);
    events.emit('wheel', { x, y, delta: event.deltaY });
  });
  on('contextmenu', (event) => event.preventDefault());
  // Otherwise a resting finger selects text on an iPhone, and a swipe from the edge leaves the page.
  canvas.addEventListener('touchstart', (event) => event.preventDefault(), { signal, passive: false });
  window.addEventListener('blur', () => touches.cancelAll(), { signal });
  window.addEventListener('resize', fitWindow, { signal });
  document.addEventListener(
    'visibilitychange',
    () => {
      startLoop();
      events.emit(document.hidden ? 'background' : 'foreground');
    },
    { signal },
  );
  listenToKeys(signal);
}

/** The window, the running scene and the frame loop. */
export const director = {
  scene: null as Scene | null,

  /** Least milliseconds between two drawn frames. Above 0 where little moves, and the processor is needed elsewhere. */
  minFrameMs: 0,

  /** Speed of all actions, 1 normally. Updates and timers keep their speed. */
  actionSpeed: 1,

  get winWidth(): number {
    return winSize.width;
  },

  get winHeight(): number {
    return winSize.height;
  },

  async start(parent: HTMLElement): Promise<void> {
    const rendererModule = await import('./renderer');
    const canvas = document.createElement('canvas');
    // Safari knows `user-select` only with its prefix.
    canvas.style.cssText = 'display:block;touch-action:none;user-select:none;-webkit-user-select:none;outline:none';
    if (!director.scene) canvas.style.visibility = 'hidden';
    parent.append(canvas);
    const renderer = await rendererModule.createRenderer(canvas);
    display = { canvas, renderer, rendererModule, listenerController: new AbortController() };
    listenToPage(display);
    fitWindow();
    lastTime = performance.now();
    startLoop();
  },

  /** Destroys the previous scene. */
  runScene(scene: Scene): void {
    const previousScene = director.scene;
    director.scene = scene;
    if (previousScene) {
      stage.removeChild(previousScene.view);
      previousScene.destroy();
    }
    scene.setContentSize(winSize.width, winSize.height);
    stage.addChild(scene.view);
    scene.enter();
    if (!previousScene && display) showCanvas(display.canvas);
  },

  /** One frame without its drawing: actions, updates, then the callbacks posted from outside. */
  step(dt: number): void {
    events.emit(frameEvents.beforeUpdate);
    actions.step(dt * director.actionSpeed);
    updates.step(dt);
    runPosted();
    events.emit(frameEvents.afterUpdate);
  },

  get isFrameRateShown(): boolean {
    return statsPanel !== null;
  },

  set isFrameRateShown(isShown: boolean) {
    statsPanel?.remove();
    statsPanel = null;
    if (!isShown || typeof document === 'undefined') return;
    statsPanel = document.createElement('div');
    statsPanel.style.cssText = 'position:fixed;left:8px;bottom:8px;color:#fff;font:14px monospace;pointer-events:none';
    document.body.append(statsPanel);
  },

  /** The canvas and its scale, for HTML elements over it. */
  get screen(): { canvas: HTMLCanvasElement; scale: number } | null {
    return display && { canvas: display.canvas, scale: stage.scale.x };
  },

  /** How many device pixels a point of the stage has. */
  get resolution(): number {
    return display ? display.renderer.resolution * stage.scale.x : 1;
  },

  /**
   * Draws a node into a texture, whose lower left corner is the origin of the node's parent. With `isCleared`, the
   * texture is cleared first.
   */
  drawInto(texture: Texture, node: Node, isCleared: boolean): void {
    display?.rendererModule.drawInto(display.renderer, texture.source, node.view, isCleared);
  },

  restart(): void {
    location.reload();
  },

  end(): void {
    if (!display) return;
    cancelAnimationFrame(frameRequest);
    hiddenClock.stop();
    display.listenerController.abort();
    director.scene?.destroy();
    director.scene = null;
    director.isFrameRateShown = false;
    display.renderer.destroy({ removeView: true });
    display = null;
    window.close();
    // The browser closes only windows that were opened by a script.
    const closeMessage = document.createElement('p');
    closeMessage.textContent = '游戏已退出，可以关闭这个页面。';
    document.body.replaceChildren(closeMessage);
  },

  openUrl(url: string): void {
    if (/^https?:\/\//i.test(url)) window.open(url, '_blank', 'noopener');
  },
};
