import { Container, type WebGLRenderer } from 'pixi.js';
import { actions } from './actionRunner';
import { HiddenClock } from './clock';
import { events, frameEvents } from './events';
import { setGlyphResolution, uploadGlyphs } from './glyphs';
import { tellKey } from './keyboard';
import { drain } from './mailbox';
import type { Scene } from './scene';
import { touches } from './touch';
import { updates } from './updates';
import { design, winSize } from './winSize';

const root = new Container();
let renderer: WebGLRenderer | null = null;
let canvas: HTMLCanvasElement | null = null;
let frameRequest = 0;
let lastTime = 0;
let statsPanel: HTMLElement | null = null;
const hidden = new HiddenClock(() => frame(performance.now(), false));

function frame(now: number, isShown: boolean): void {
  const dt = Math.max(0, (now - lastTime) / 1000);
  lastTime = now;
  director.step(dt);
  if (isShown && renderer) {
    uploadGlyphs();
    renderer.render(root);
  }
  events.emit(frameEvents.afterDraw);
  if (statsPanel) statsPanel.textContent = `${Math.round(1 / Math.max(dt, 0.001))} fps`;
}

function loop(now: number): void {
  frameRequest = requestAnimationFrame(loop);
  frame(now, true);
}

function onVisibility(): void {
  if (document.hidden) {
    cancelAnimationFrame(frameRequest);
    hidden.start();
    events.emit('background');
  } else {
    hidden.stop();
    events.emit('foreground');
    frameRequest = requestAnimationFrame(loop);
  }
}

function onResize(): void {
  if (!canvas?.parentElement) return;
  const { clientWidth: width, clientHeight: height } = canvas.parentElement;
  if (!width || !height) return;
  const scale = Math.min(width / design.width, height / design.height);
  const resolution = globalThis.devicePixelRatio || 1;
  renderer?.resize(width, height, resolution);
  winSize.width = width / scale;
  winSize.height = height / scale;
  root.scale.set(scale);
  root.y = height;
  setGlyphResolution(Math.min(4, Math.max(1, scale * resolution)));
  director.scene?.setContentSize(director.winWidth, director.winHeight);
  events.emit('resize', { ...winSize });
}

function listen(canvas: HTMLCanvasElement): void {
  const at = (event: PointerEvent): [number, number] => {
    const box = canvas.getBoundingClientRect();
    const scale = root.scale.x;
    return [(event.clientX - box.left) / scale, (box.bottom - event.clientY) / scale];
  };
  canvas.addEventListener('pointerdown', (event) => {
    if (event.button > 0 || !director.scene) return;
    canvas.setPointerCapture(event.pointerId);
    touches.begin(director.scene, event.pointerId, ...at(event));
  });
  canvas.addEventListener('pointermove', (event) => touches.move(event.pointerId, ...at(event)));
  canvas.addEventListener('pointerup', (event) => touches.end(event.pointerId, ...at(event)));
  canvas.addEventListener('pointercancel', (event) => touches.cancel(event.pointerId));
  canvas.addEventListener('contextmenu', (event) => event.preventDefault());
  window.addEventListener('keydown', (event) => {
    if (!event.repeat && !(event.target instanceof HTMLInputElement)) tellKey('down', keyName(event));
  });
  window.addEventListener('keyup', (event) => {
    if (!(event.target instanceof HTMLInputElement)) tellKey('up', keyName(event));
  });
  window.addEventListener('blur', () => touches.cancelAll());
  window.addEventListener('resize', onResize);
  document.addEventListener('visibilitychange', onVisibility);
}

const keyName = (event: KeyboardEvent) => (event.key === 'Escape' ? 'Back' : event.key);

/** The window, the running scene, and the frame in which everything happens in its order. */
export const director = {
  scene: null as Scene | null,

  get winWidth(): number {
    return winSize.width;
  },

  get winHeight(): number {
    return winSize.height;
  },

  async start(parent: HTMLElement): Promise<void> {
    const { createRenderer } = await import('./renderer');
    canvas = document.createElement('canvas');
    canvas.style.cssText = 'display:block;width:100%;height:100%;touch-action:none;outline:none';
    parent.append(canvas);
    renderer = await createRenderer(canvas);
    listen(canvas);
    onResize();
    lastTime = performance.now();
    frameRequest = requestAnimationFrame(loop);
  },

  runScene(scene: Scene): void {
    const old = director.scene;
    if (old) {
      old.exit();
      root.removeChild(old.view);
    }
    director.scene = scene;
    scene.setContentSize(director.winWidth, director.winHeight);
    root.addChild(scene.view);
    scene.enter();
  },

  /** One frame without its drawing: actions, updates, then what has come from outside. */
  step(dt: number): void {
    events.emit(frameEvents.beforeUpdate);
    actions.step(dt);
    updates.step(dt);
    drain();
    events.emit(frameEvents.afterUpdate);
    events.emit(frameEvents.afterVisit);
  },

  get stats(): boolean {
    return statsPanel !== null;
  },

  set stats(isShown: boolean) {
    statsPanel?.remove();
    statsPanel = null;
    if (!isShown || typeof document === 'undefined') return;
    statsPanel = document.createElement('div');
    statsPanel.style.cssText = 'position:fixed;left:8px;bottom:8px;color:#fff;font:14px monospace;pointer-events:none';
    document.body.append(statsPanel);
  },

  /** The canvas's place and scale, for what must lie over it. */
  get screen(): { canvas: HTMLCanvasElement; scale: number } | null {
    return canvas && { canvas, scale: root.scale.x };
  },

  get renderer(): WebGLRenderer | null {
    return renderer;
  },

  /** Everything anew, from the page on. */
  restart(): void {
    location.reload();
  },

  end(): void {
    cancelAnimationFrame(frameRequest);
    hidden.stop();
    window.close();
  },

  openUrl(url: string): void {
    if (/^https?:\/\//i.test(url)) window.open(url, '_blank', 'noopener');
  },
};
