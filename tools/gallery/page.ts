/// <reference types="vite/client" />

import { MAnimationMgr } from '#engine/animation/animationMgr';
import { GameFont } from '#engine/common/gameFont';
import { LoadMgr } from '#engine/loader/loadMgr';
import { MUIPanel } from '#engine/ui/base/panel';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { UIRes } from '#engine/ui/base/uiRes';
import { TimerUtil } from '#engine/utils/timerUtil';
import { GameDataMgr } from '#game/data/gameDataMgr';
import { EngineMgr } from '#game/main/engineMgr';
import { Mgr } from '#game/main/mgr';
import { actions } from '#platform/actionRunner';
import { director } from '#platform/director';
import { Draw } from '#platform/draw';
import { events, frameEvents } from '#platform/events';
import { files } from '#platform/files';
import { loadFont } from '#platform/fonts';
import { faultOf, logError } from '#platform/log';
import type { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import { Texture } from '#platform/texture';
import { updates } from '#platform/updates';
import { patch } from '../../test/patch.ts';
import { loadAtlas } from './sampling';

/** Shows one sample. A returned node is placed in the centre; screens open themselves. */
export type Entry = () => Node | undefined | Promise<Node | undefined>;
export type Entries = Record<string, Entry>;

const entryFiles = import.meta.glob<{ default: Entries }>('./entries/**/*.ts');
const backgroundColor = 0x98a37c;

class GalleryScene extends Scene {
  private readonly _background = new Draw();

  override onEnter(): void {
    this.addChild(this._background, -1);
    this._background.rect(0, 0, 4000, 4000, { fill: backgroundColor });
    this.scheduleUpdate();
  }

  override update(dt: number): void {
    TimerUtil.OnFrame(dt);
  }
}

const scene = new GalleryScene();
let shownNode: Node | null = null;
const screenLayers = [PanelLayer.POP, PanelLayer.FIX, PanelLayer.TOP, PanelLayer.TIP];

function clearScene(): void {
  shownNode?.destroy();
  shownNode = null;
  // Resets the limit on requests, since no server answers here.
  Mgr.msgMgr?.Reset();
  for (const type of screenLayers)
    for (const panel of [...Mgr.uiMgr.GetLayerByType(type).children]) {
      if (panel instanceof MUIPanel) Mgr.uiMgr.ReleasePanel(panel.PanelName());
      panel.destroy();
    }
}

const waitForNextFrame = () =>
  new Promise<void>((done) => {
    const stop = events.on(frameEvents.afterDraw, () => {
      stop();
      done();
    });
  });

/** The longest wait for the pictures of a screen, which take seconds on a busy machine. */
const maxPictureWaitMs = 30_000;

function reportMissingPictures(): void {
  const urls = LoadMgr._loadingList.map(({ sUrl }) => sUrl);
  if (urls.length) logError(`still missing after ${maxPictureWaitMs / 1000} s: ${urls.join(', ')}`);
}

/** Waits until all requested pictures have loaded and been drawn. Those that don't arrive are reported. */
async function waitForPictures(runFrame = waitForNextFrame): Promise<void> {
  const end = performance.now() + maxPictureWaitMs;
  for (let quietFrames = 0; quietFrames < 3; ) {
    if (performance.now() > end) {
      reportMissingPictures();
      return;
    }
    quietFrames = LoadMgr._loadingList.length ? 0 : quietFrames + 1;
    await runFrame();
  }
}

/** Runs a frame without drawing it. */
function runFrameWithoutDrawing(): Promise<void> {
  director.step(1 / 60);
  return new Promise((done) => setTimeout(done));
}

/** Counts the objects that a screen could leak, by kind. */
function countObjects(): Record<string, number> {
  const counts: Record<string, number> = {
    textures: Texture.count,
    timers: TimerUtil._lengthOfListener,
    'running actions': actions.size,
    'scheduled updates': updates.size,
    'awaited pictures': UIRes.waiting,
  };
  for (const [name, count] of Object.entries(events.counts)) counts[`listeners of ${name}`] = count;
  const visit = (node: Node) => {
    const name = `nodes of ${node.constructor.name}`;
    counts[name] = (counts[name] ?? 0) + 1;
    if (node.touchListeners) counts['touch listeners'] = (counts['touch listeners'] ?? 0) + node.touchListeners.length;
    node.children.forEach(visit);
  };
  visit(scene);
  return counts;
}

const loadEntries = async (file: string) => (await entryFiles[`./entries/${file}.ts`]?.())?.default;

async function findEntry(name: string): Promise<Entry> {
  const slashIndex = name.lastIndexOf('/');
  const entry = (await loadEntries(name.slice(0, slashIndex)))?.[name.slice(slashIndex + 1)];
  if (!entry) throw new Error(`the gallery has no ${name}`);
  return entry;
}

async function openEntry(entry: Entry): Promise<void> {
  clearScene();
  shownNode = (await entry()) ?? null;
  if (!shownNode) return;
  const { width, height, anchorX, anchorY } = shownNode;
  shownNode.setPosition((scene.width - width) / 2 + anchorX * width, (scene.height - height) / 2 + anchorY * height);
  scene.addChild(shownNode);
}

/**
 * Releases the animations and pictures that are kept for reuse. Their number depends on how far an entry has come, and
 * so on the machine's speed.
 */
function releaseUnused(): void {
  for (const data of MAnimationMgr.waitDisposeData) data.delTime = 0;
  MAnimationMgr.CheckRelease();
  LoadMgr._resCache.ReleaseUnused(-1);
}

async function findEntryLeaks(name: string, entry: Entry, openCount: number, isSecondTry = false): Promise<string[]> {
  const openAndClear = async () => {
    await openEntry(entry);
    if (!shownNode && !screenLayers.some((type) => Mgr.uiMgr.GetLayerByType(type).children.length))
      throw new Error(`${name} shows nothing`);
    await waitForPictures(runFrameWithoutDrawing);
    await waitForNextFrame();
    clearScene();
    await waitForPictures(runFrameWithoutDrawing);
    // Only in the second try, since loading everything anew takes long.
    if (isSecondTry) releaseUnused();
  };
  await openAndClear();
  const before = countObjects();
  for (let i = 1; i < openCount; i++) await openEntry(entry);
  await openAndClear();
  const leaks = Object.entries(countObjects())
    .filter(([kind, count]) => count >= (before[kind] ?? 0) + openCount / 2)
    .map(([kind, count]) => `${name} leaves ${count - (before[kind] ?? 0)} ${kind}`);
  // Objects that appeared once may be kept for reuse. Those that appear again in a second try are leaks.
  return leaks.length && !isSecondTry ? findEntryLeaks(name, entry, openCount, true) : leaks;
}

export const gallery = {
  countObjects,

  /** Returns the names of the entries in one file, or in all. */
  async entryNames(file = ''): Promise<string[]> {
    const all = Object.keys(entryFiles).map((path) => path.slice('./entries/'.length, -'.ts'.length));
    const names: string[] = [];
    for (const name of all.filter((one) => !file || one === file))
      for (const entry of Object.keys((await loadEntries(name)) ?? {})) names.push(`${name}/${entry}`);
    return names;
  },

  async show(name: string): Promise<void> {
    // The window may just have been resized, so the new size is applied first.
    for (let i = 0; i < 2; i++) await waitForNextFrame();
    const entry = await findEntry(name);
    // Entries wait for their atlases without a limit.
    const reportTimer = setTimeout(reportMissingPictures, maxPictureWaitMs);
    await openEntry(entry).finally(() => clearTimeout(reportTimer));
    // The game draws its loading screens too rarely for a screenshot.
    director.minFrameMs = 0;
    await waitForPictures();
  },

  /**
   * Opens and closes an entry many times, and returns a line for each kind of object that leaks. Timeouts are shortened
   * to 10 ms.
   */
  async findLeaks(name: string, openCount: number): Promise<string[]> {
    const entry = await findEntry(name);
    const { setTimeout: originalSetTimeout } = window;
    window.setTimeout = ((call: () => void, delay = 0) =>
      originalSetTimeout(call, Math.min(delay, 10))) as typeof setTimeout;
    try {
      return await findEntryLeaks(name, entry, openCount);
    } finally {
      window.setTimeout = originalSetTimeout;
    }
  },

  /** Measures the milliseconds of script in the frame that opens a screen: the first time, and when it is reused. */
  async measureOpening(screen: string, rounds: number): Promise<{ firstMs: number; keptMs: number[] }> {
    const measureOpeningFrame = () =>
      new Promise<number>((done) => {
        const stops = [
          events.on(frameEvents.beforeUpdate, () => {
            const start = performance.now();
            stops[0]();
            Mgr.uiMgr.ShowPanelByType(screen);
            stops.push(
              events.on(frameEvents.afterDraw, () => {
                stops[1]();
                done(performance.now() - start);
              }),
            );
          }),
        ];
      });
    clearScene();
    await waitForPictures();
    const firstMs = await measureOpeningFrame();
    const keptMs: number[] = [];
    for (let i = 0; i < rounds; i++) {
      await waitForPictures();
      Mgr.uiMgr.HidePanelByType(screen);
      await waitForNextFrame();
      keptMs.push(await measureOpeningFrame());
    }
    return { firstMs, keptMs };
  },
};

/** Starts the game's managers, tables and screens as in the client. An error in one part doesn't stop the others. */
async function startGame(): Promise<void> {
  EngineMgr.Init();
  try {
    await import('#game/main/managers');
    await import('#game/main/screens');
    Mgr.Init(scene);
  } catch (error) {
    logError(`the game doesn't start: ${faultOf(error)}`);
    Mgr.uiMgr ??= EngineMgr.uiMgr.Init(scene);
  }
  await new Promise<void>((done, fail) => Mgr.uiMgr.LoadOtherRes('public', { Callback: done, ErrCallback: fail }));
  await loadAtlas('public');
  await new Promise<void>((done) => GameDataMgr.LoadData(null, done, done, () => {}));
}

files.open({}, await (await fetch('/content.json')).json());
TimerUtil.Init();
await Promise.all([director.start(document.body), loadFont(GameFont.DEFAULT, files.urlOf(GameFont.DEFAULT))]);
director.runScene(scene);
await startGame();
const resizeGame = () => Mgr.uiMgr.StageResize(director.winWidth, director.winHeight);
events.on('resize', resizeGame);
resizeGame();

/** Shows the list of entries with links, for a developer's own browser. */
async function showList(): Promise<void> {
  const list = document.createElement('nav');
  list.style.cssText =
    'position:fixed;right:0;top:0;max-height:100%;overflow:auto;padding:8px;background:#fffa;font:13px sans-serif';
  for (const name of await gallery.entryNames()) {
    const link = patch(document.createElement('a'), { href: `#${name}`, textContent: name });
    link.style.cssText = 'display:block;color:#222';
    list.append(link);
  }
  document.body.append(list);
  const showLinkedEntry = () => location.hash && gallery.show(decodeURIComponent(location.hash.slice(1)));
  addEventListener('hashchange', showLinkedEntry);
  await showLinkedEntry();
}

if (!navigator.webdriver) await showList();
Object.assign(window, { gallery });
