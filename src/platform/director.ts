import { Container, type WebGLRenderer } from 'pixi.js';
import { actions } from './actionRunner';
import { runPosted } from './callbackQueue';
import { events, frameEvents } from './events';
import { HiddenClock } from './hiddenClock';
import { listenToKeys } from './keyboard';
import type { Node } from './node';
import { fillScreen, isTouchScreen, isTyping, keepScreenOn, releaseScreen } from './phone';
import type { Point } from './point';
import type { Scene } from './scene';
import type { Texture } from './texture';
import { touches } from './touch';
import { updates } from './updates';
import { webPage } from './webPage';
import { designSize, safeArea, winSize } from './winSize';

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
/** True on an upright phone: the stage is turned by 90°, to be played lying even if the phone's rotation is locked. */
let isTurned = false;
/** How far the canvas is moved up, so that a phone's keyboard doesn't cover the text field. */
let liftPx = 0;
/** The page's width at the last `fitWindow`. */
let fittedPageWidth = 0;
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

/** Device pixels for each CSS pixel. More can't be seen on a phone, but costs heat and battery. */
const maxPhoneDensity = 2;
const screenDensity = () => (isTouchScreen() ? Math.min(devicePixelRatio, maxPhoneDensity) : devicePixelRatio);

/**
 * Least milliseconds between two drawn frames on a phone: 60 frames a second at 120 Hz, and 30 when saving power. Not
 * stretched by `paceFactor`, since a slow phone would draw even less.
 */
const minPhoneFrameMs = { usual: 10, savingPower: 28 };
const minDrawMs = () => {
  if (!isTouchScreen()) return 0;
  return director.isSavingPower ? minPhoneFrameMs.savingPower : minPhoneFrameMs.usual;
};

function loop(now: number): void {
  frameRequest = requestAnimationFrame(loop);
  if (display!.renderer.resolution !== screenDensity()) fitWindow();
  // Without a graphics card, the frame after a drawn one is late. Then fewer are drawn, to leave time for other work.
  if (wasLastFrameDrawn) paceFactor = Math.min(Math.max(((now - lastDrawTime) / 17) ** 2, 1), 10);
  const isDue = now - lastDrawTime >= Math.max(minDrawMs(), director.minFrameMs * paceFactor);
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

function placeCanvas(): void {
  const { style } = display!.canvas;
  style.transformOrigin = '0 0';
  if (isTurned) style.transform = `translateX(${fittedPageWidth}px) rotate(90deg)`;
  else style.transform = liftPx ? `translateY(${-liftPx}px)` : '';
}

/** Top, right, bottom and left of the page, from its style sheet: only CSS knows them. */
function safeInsetsPx(): number[] {
  const insets = getComputedStyle(document.documentElement).getPropertyValue('--safe-area').trim().split(/\s+/);
  return Array.from({ length: 4 }, (_, i) => Number.parseFloat(insets[i]) || 0);
}

function fitWindow(): void {
  const { canvas, renderer } = display!;
  const { clientWidth: pageWidth, clientHeight: pageHeight } = canvas.parentElement!;
  if (!pageWidth || !pageHeight) return;
  if (isTouchScreen() && isTyping()) {
    // The keyboard of some browsers makes the page lower. That must not change the stage.
    if (pageWidth === fittedPageWidth) return;
    // The player has turned the phone.
    (document.activeElement as HTMLElement).blur();
  }
  fittedPageWidth = pageWidth;
  isTurned = isTouchScreen() && pageHeight > pageWidth;
  const [width, height] = isTurned ? [pageHeight, pageWidth] : [pageWidth, pageHeight];
  placeCanvas();
  const scale = Math.min(width / designSize.width, height / designSize.height);
  renderer.resize(width, height, screenDensity());
  // Rounded, so that the side that fits exactly has its exact length.
  winSize.width = Math.max(designSize.width, Math.round((width / scale) * 1000) / 1000);
  winSize.height = Math.max(designSize.height, Math.round((height / scale) * 1000) / 1000);
  const [top, right, bottom, left] = safeInsetsPx();
  safeArea.left = (isTurned ? top : left) / scale;
  safeArea.right = (isTurned ? bottom : right) / scale;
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

const stagePointOf = ({ clientX, clientY }: MouseEvent): [x: number, y: number] => {
  const { x, y } = director.stagePointOf({ x: clientX, y: clientY });
  return [x, y];
};

/** Most graphics contexts that are lost come back at once. */
const maxGraphicsLossMs = 3000;

/** Shows a way out if the graphics context stays lost: only a new page helps then. */
function watchGraphics(canvas: HTMLCanvasElement, signal: AbortSignal): void {
  const message = document.createElement('p');
  message.textContent = '画面丢失，请点击屏幕重新进入。';
  message.style.cssText = 'position:fixed;inset:0;margin:0;padding-top:45vh;background:#d3d9cd';
  message.addEventListener('click', () => director.restart());
  let isLost = false;
  let timer = 0;
  // A phone may take it from a hidden page, and returns it soon after the page is seen again.
  const restartTimer = () => {
    clearTimeout(timer);
    if (isLost && !document.hidden) timer = window.setTimeout(() => document.body.append(message), maxGraphicsLossMs);
  };
  const onLost = () => {
    isLost = true;
    restartTimer();
  };
  const onRestored = () => {
    isLost = false;
    clearTimeout(timer);
    message.remove();
  };
  document.addEventListener('visibilitychange', restartTimer, { signal });
  canvas.addEventListener('webglcontextlost', onLost, { signal });
  canvas.addEventListener('webglcontextrestored', onRestored, { signal });
  signal.addEventListener('abort', onRestored);
}

/** Fits the window whenever the insets change: some browsers set them only after `resize`, when a phone is turned. */
function watchInsets(signal: AbortSignal): void {
  const probe = document.createElement('div');
  // With sides of their own for both ends of the phone, its size also changes when only one end has a notch.
  probe.style.cssText = `position:fixed;visibility:hidden;
    width:calc(env(safe-area-inset-left) + env(safe-area-inset-top));
    height:calc(env(safe-area-inset-right) + env(safe-area-inset-bottom))`;
  document.body.append(probe);
  const observer = new ResizeObserver(fitWindow);
  observer.observe(probe);
  signal.addEventListener('abort', () => observer.disconnect());
}

/** A phone's keyboard takes at most this long to close after its text field has lost the focus. */
const keyboardClosingMs = 500;

function listenToPage({ canvas, listenerController: { signal } }: Display): void {
  const on = <K extends keyof HTMLElementEventMap>(name: K, call: (event: HTMLElementEventMap[K]) => void) =>
    canvas.addEventListener(name, call, { signal });
  /** What had the focus when the last finger came down. */
  let previousFocus: Element | null = null;
  on('pointerdown', (event) => {
    if (event.button > 0 || !director.scene) return;
    previousFocus = document.activeElement;
    canvas.setPointerCapture(event.pointerId);
    touches.begin(director.scene, event.pointerId, ...stagePointOf(event), event.timeStamp);
  });
  on('pointermove', (event) => touches.move(event.pointerId, ...stagePointOf(event)));
  on('pointerup', (event) => {
    director.isFieldTapped = false;
    touches.end(event.pointerId, ...stagePointOf(event));
    // The tap may have ended the game.
    if (signal.aborted) return;
    // A tap takes the focus from a text field, unless it was on that field, or a finger has just opened the field.
    if (document.activeElement === previousFocus && !director.isFieldTapped)
      (previousFocus as HTMLElement | null)?.blur();
    void keepScreenOn();
    // Filling the screen would close the keyboard of a field that has just been opened.
    if (!isTouchScreen() || isTyping()) return;
    // Some browsers refuse.
    void fillScreen().catch(() => {});
  });
  on('pointercancel', (event) => touches.cancel(event.pointerId));
  on('wheel', (event) => {
    // With Ctrl, the wheel is the browser's zoom. A pinch on a touchpad sends the same events.
    if (event.ctrlKey) return;
    // Otherwise, a sideways swipe on a touchpad is the browser's Back, which closes a window.
    event.preventDefault();
    const [x, y] = stagePointOf(event);
    events.emit('wheel', { x, y, delta: event.deltaY, sideways: event.deltaX });
  });
  on('contextmenu', (event) => event.preventDefault());
  // Otherwise a resting finger selects text on an iPhone, and a swipe from the edge leaves the page.
  canvas.addEventListener('touchstart', (event) => event.preventDefault(), { signal, passive: false });
  window.addEventListener('blur', () => touches.cancelAll(), { signal });
  window.addEventListener('resize', fitWindow, { signal });
  // Called when a phone's keyboard opens or closes. Some browsers leave the page scrolled when it closes.
  const onKeyboardMoved = () => {
    if (isTyping() || signal.aborted) return;
    scrollTo(0, 0);
    fitWindow();
  };
  if (isTouchScreen()) {
    visualViewport?.addEventListener('resize', onKeyboardMoved, { signal });
    // The page may have changed its height while the player was typing, when `fitWindow` ignores it. Captured, since the
    // text field may be gone before the event has bubbled.
    const onBlur = () => setTimeout(onKeyboardMoved, keyboardClosingMs);
    document.addEventListener('blur', onBlur, { signal, capture: true });
  }
  watchInsets(signal);
  document.addEventListener(
    'visibilitychange',
    () => {
      startLoop();
      void keepScreenOn();
      events.emit(document.hidden ? 'background' : 'foreground');
    },
    { signal },
  );
  watchGraphics(canvas, signal);
  listenToKeys(signal);
}

/** The window, the running scene and the frame loop. */
export const director = {
  scene: null as Scene | null,

  /** Least milliseconds between two drawn frames. Above 0 where little moves, and the processor is needed elsewhere. */
  minFrameMs: 0,

  /** On phones, draws 30 frames a second. Nothing else slows down. */
  isSavingPower: false,

  /** Set by a text field while it handles the end of a tap: the field keeps the focus. */
  isFieldTapped: false,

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
  get screen(): { canvas: HTMLCanvasElement; scale: number; isTurned: boolean } | null {
    return display && { canvas: display.canvas, scale: stage.scale.x, isTurned };
  },

  /** Converts a point of the stage to CSS pixels of the page. */
  pagePointOf({ x, y }: Point): Point {
    const { left, top, bottom } = display!.canvas.getBoundingClientRect();
    const scale = stage.scale.x;
    return isTurned ? { x: left + y * scale, y: top + x * scale } : { x: left + x * scale, y: bottom - y * scale };
  },

  /** Converts CSS pixels of the page to a point of the stage. */
  stagePointOf({ x, y }: Point): Point {
    const { left, top, bottom } = display!.canvas.getBoundingClientRect();
    const scale = stage.scale.x;
    return isTurned
      ? { x: (y - top) / scale, y: (x - left) / scale }
      : { x: (x - left) / scale, y: (bottom - y) / scale };
  },

  /** Moves the stage up until this height of it is above a phone's keyboard. Null moves it back. */
  liftAboveKeyboard(y: number | null): void {
    const { offsetTop, height } = visualViewport!;
    const coveredPx = y === null ? -liftPx : director.pagePointOf({ x: 0, y }).y - offsetTop - height;
    const nextLiftPx = Math.max(0, Math.round(liftPx + coveredPx));
    if (nextLiftPx === liftPx) return;
    liftPx = nextLiftPx;
    placeCanvas();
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
    if (webPage) void webPage.reload();
    else location.reload();
  },

  /** Ends the game, though the page may stay open. Whatever would go on without frames ends with the event. */
  end(): void {
    if (!display) return;
    events.emit('end');
    cancelAnimationFrame(frameRequest);
    hiddenClock.stop();
    display.listenerController.abort();
    director.scene?.destroy();
    director.scene = null;
    director.isFrameRateShown = false;
    display.renderer.destroy({ removeView: true });
    display = null;
    void releaseScreen();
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
