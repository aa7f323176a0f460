/// <reference types="vite/client" />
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

/** Shows something: a returned node is put into the centre, and screens open themselves. */
export type Entry = () => Node | undefined | Promise<Node | undefined>;
export type Entries = Record<string, Entry>;

const entryFiles = import.meta.glob<{ default: Entries }>('./entries/**/*.ts');
const ground = 0x98a37c;

class GalleryScene extends Scene {
  private readonly _ground = new Draw();

  override onEnter(): void {
    this.addChild(this._ground, -1);
    this._ground.rect(0, 0, 4000, 4000, { fill: ground });
    this.scheduleUpdate();
  }

  override update(dt: number): void {
    TimerUtil.OnFrame(dt);
  }
}

const scene = new GalleryScene();
let shown: Node | null = null;

function clear(): void {
  shown?.destroy();
  shown = null;
  // No server answers here, and requests aren't counted.
  Mgr.msgMgr?.Reset();
  for (const type of [PanelLayer.POP, PanelLayer.FIX, PanelLayer.TOP, PanelLayer.TIP])
    for (const panel of [...Mgr.uiMgr.GetLayerByType(type).children]) {
      if (panel instanceof MUIPanel) Mgr.uiMgr.ReleasePanel(panel.PanelName());
      panel.destroy();
    }
}

const nextFrame = () =>
  new Promise<void>((done) => {
    const stop = events.on(frameEvents.afterDraw, () => {
      stop();
      done();
    });
  });

/** Waits until all requested pictures have loaded and been drawn. */
async function waitForPictures(frame = nextFrame): Promise<void> {
  for (let quiet = 0, i = 0; quiet < 3 && i < 300; i++) {
    quiet = LoadMgr._loadingList.length ? 0 : quiet + 1;
    await frame();
  }
}

/** Runs a frame without drawing it. */
function passFrame(): Promise<void> {
  director.step(1 / 60);
  return new Promise((done) => setTimeout(done));
}

/** Counts everything that a screen could leave behind. */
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

const load = async (file: string) => (await entryFiles[`./entries/${file}.ts`]?.())?.default;

async function find(name: string): Promise<Entry> {
  const at = name.lastIndexOf('/');
  const entry = (await load(name.slice(0, at)))?.[name.slice(at + 1)];
  if (!entry) throw new Error(`the gallery has no ${name}`);
  return entry;
}

async function open(entry: Entry): Promise<void> {
  clear();
  shown = (await entry()) ?? null;
  if (!shown) return;
  const { width, height, anchorX, anchorY } = shown;
  shown.setPosition((scene.width - width) / 2 + anchorX * width, (scene.height - height) / 2 + anchorY * height);
  scene.addChild(shown);
}

async function leaksOf(name: string, entry: Entry, times: number, isSure = false): Promise<string[]> {
  const round = async () => {
    await open(entry);
    await waitForPictures(passFrame);
    await nextFrame();
    clear();
    await waitForPictures(passFrame);
  };
  await round();
  const before = countObjects();
  for (let i = 1; i < times; i++) await open(entry);
  await round();
  const left = Object.entries(countObjects())
    .filter(([what, count]) => count >= (before[what] ?? 0) + times / 2)
    .map(([what, count]) => `${name} leaves ${count - (before[what] ?? 0)} ${what}`);
  // What has appeared once may be kept for the next time, but what appears each time is a leak.
  return left.length && !isSure ? leaksOf(name, entry, times, true) : left;
}

export const gallery = {
  alive: countObjects,

  /** The entries of one file, or of all. */
  async names(file = ''): Promise<string[]> {
    const all = Object.keys(entryFiles).map((path) => path.slice('./entries/'.length, -'.ts'.length));
    const names: string[] = [];
    for (const name of all.filter((one) => !file || one === file))
      for (const entry of Object.keys((await load(name)) ?? {})) names.push(`${name}/${entry}`);
    return names;
  },

  async show(name: string): Promise<void> {
    // The window may just have been resized.
    for (let i = 0; i < 2; i++) await nextFrame();
    await open(await find(name));
    await waitForPictures();
  },

  /** Opens and closes an entry many times, and returns what there is more of afterwards. Delays are cut short. */
  async leaks(name: string, times: number): Promise<string[]> {
    const entry = await find(name);
    const { setTimeout: Wait } = window;
    window.setTimeout = ((call: () => void, delay = 0) => Wait(call, Math.min(delay, 10))) as typeof setTimeout;
    try {
      return await leaksOf(name, entry, times);
    } finally {
      window.setTimeout = Wait;
    }
  },

  /** Measures the milliseconds of script in the frame that opens a screen: the first time, and when it is reused. */
  async times(screen: string, rounds: number): Promise<{ first: number; kept: number[] }> {
    const opening = () =>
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
    clear();
    await waitForPictures();
    const first = await opening();
    const kept: number[] = [];
    for (let i = 0; i < rounds; i++) {
      await waitForPictures();
      Mgr.uiMgr.HidePanelByType(screen);
      await nextFrame();
      kept.push(await opening());
    }
    return { first, kept };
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
  await new Promise<void>((done) => GameDataMgr.LoadData(null, done, done, () => {}));
}

files.open({}, await (await fetch('/content.json')).json());
TimerUtil.Init();
await Promise.all([director.start(document.body), loadFont(GameFont.DEFAULT, files.urlOf(GameFont.DEFAULT))]);
director.runScene(scene);
await startGame();
const resized = () => Mgr.uiMgr.StageResize(director.winWidth, director.winHeight);
events.on('resize', resized);
resized();

/** Shows the list of entries with links, for a developer's own browser. */
async function showList(): Promise<void> {
  const list = document.createElement('nav');
  list.style.cssText =
    'position:fixed;right:0;top:0;max-height:100%;overflow:auto;padding:8px;background:#fffa;font:13px sans-serif';
  for (const name of await gallery.names()) {
    const link = Object.assign(document.createElement('a'), { href: `#${name}`, textContent: name });
    link.style.cssText = 'display:block;color:#222';
    list.append(link);
  }
  document.body.append(list);
  const follow = () => location.hash && gallery.show(decodeURIComponent(location.hash.slice(1)));
  addEventListener('hashchange', follow);
  await follow();
}

if (!navigator.webdriver) await showList();
Object.assign(window, { gallery });
