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

/** Shows something: a node comes to stand in the middle, screens open themselves. */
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
  // Nobody answers here, and nobody counts what is asked.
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

/** Until every picture that is on its way has come, and been drawn. */
async function settle(frame = nextFrame): Promise<void> {
  for (let quiet = 0, i = 0; quiet < 3 && i < 300; i++) {
    quiet = LoadMgr._loadingList.length ? 0 : quiet + 1;
    await frame();
  }
}

/** A frame that isn't drawn. */
function passFrame(): Promise<void> {
  director.step(1 / 60);
  return new Promise((done) => setTimeout(done));
}

/** How many there are of everything that a screen could leave behind. */
function alive(): Record<string, number> {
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
    await settle(passFrame);
    await nextFrame();
    clear();
    await settle(passFrame);
  };
  await round();
  const before = alive();
  for (let i = 1; i < times; i++) await open(entry);
  await round();
  const left = Object.entries(alive())
    .filter(([what, count]) => count >= (before[what] ?? 0) + times / 2)
    .map(([what, count]) => `${name} leaves ${count - (before[what] ?? 0)} ${what}`);
  // What came once, late, is kept for the next time; what comes each time is left behind.
  return left.length && !isSure ? leaksOf(name, entry, times, true) : left;
}

export const gallery = {
  alive,

  /** The entries of one file, or of all. */
  async names(file = ''): Promise<string[]> {
    const all = Object.keys(entryFiles).map((path) => path.slice('./entries/'.length, -'.ts'.length));
    const names: string[] = [];
    for (const name of all.filter((one) => !file || one === file))
      for (const entry of Object.keys((await load(name)) ?? {})) names.push(`${name}/${entry}`);
    return names;
  },

  async show(name: string): Promise<void> {
    // The window may just have been given another size.
    for (let i = 0; i < 2; i++) await nextFrame();
    await open(await find(name));
    await settle();
  },

  /** Opens and closes an entry many times; tells what there is more of afterwards. Nobody looks, so no moment is awaited. */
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

  /** Milliseconds of script in the frame that opens a screen: for the first time, and once it is kept. */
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
    await settle();
    const first = await opening();
    const kept: number[] = [];
    for (let i = 0; i < rounds; i++) {
      await settle();
      Mgr.uiMgr.HidePanelByType(screen);
      await nextFrame();
      kept.push(await opening());
    }
    return { first, kept };
  },
};

/** The game's managers, tables and screens, as after its start. A part that is broken just now costs only itself. */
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

/** For a browser of one's own: the entries to choose from, each with an address. */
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
