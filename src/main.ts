import { director } from '#platform/director';
import { events } from '#platform/events';
import { watchFaults } from '#platform/faultReports';
import { files } from '#platform/files';
import { loadFont } from '#platform/fonts';
import { hostLink } from '#platform/hostLink';
import { logError, reportFault } from '#platform/log';
import { storage } from '#platform/storage';
import { BootPictures } from './bootPictures';
import { ApplyPresets, GameConfig } from './gameConfig';
import { type Game, GameRootScene, type UnitLoader } from './gameRootScene';

/** The whole game in one unit of its own, so that an update can bring another. */
class PackedGame implements UnitLoader {
  private game: Game | null = null;
  /** It comes while the font is unpacked and the update looked for; another one would start the page anew. */
  private readonly unit = import('#game/main/gameMain');

  constructor() {
    // Whoever then loads it is told.
    this.unit.catch(() => {});
  }

  List(): string[] {
    return ['game'];
  }

  async Load(): Promise<void> {
    this.game = (await this.unit).GameMain;
  }

  Game(): Game {
    const game = this.game!;
    return {
      GameStart(stage) {
        game.GameStart(stage);
        // The game begins at its design size, whatever the window's is.
        const resized = () => events.emit('JxResizeEvent', { width: director.winWidth, height: director.winHeight });
        events.on('resize', resized);
        resized();
      },
      OnFrame: (dt) => game.OnFrame(dt),
    };
  }
}

const font = 'res/font/dfpyuanw7.ttf';
/** Milliseconds until what has failed is tried again, each time. */
const pauses = [500, 1500];

/** One request that comes to nothing is no reason to give up the whole start. */
async function Patiently<T>(load: () => Promise<T>): Promise<T> {
  for (const pause of pauses)
    try {
      return await load();
    } catch (error) {
      logError(String(error));
      await new Promise((done) => setTimeout(done, pause));
    }
  return load();
}

/** What stands before the first scene: the host, its settings, the files and the font. */
async function start(): Promise<void> {
  const host = await hostLink.open();
  watchFaults(`Client ${host.version}, engine ${host.settings.engineVersion}`);
  Object.assign(GameConfig, host.settings, { hostVersion: host.hostVersion });
  ApplyPresets();
  storage.open(host.storage);
  files.open(host.files, host.program);
  const updated = storage.getItem('HotUpdateStoragePath');
  if (updated) files.addSearchPath(updated, true);

  const game = new PackedGame();
  const [pictures] = await Promise.all([
    Patiently(BootPictures.load),
    director.start(document.body),
    Patiently(() => loadFont(font, files.urlOf(font))),
  ]);
  const scene = new GameRootScene(game, pictures);
  scene.bRelease = true;
  director.runScene(scene);
}

start().catch((error) => {
  reportFault('start', error);
  const message = document.createElement('p');
  message.textContent = '游戏无法启动，请点击屏幕重试，或重新打开。';
  // Beside the picture it would lie behind it.
  document.body.replaceChildren(message);
  document.addEventListener('click', () => director.restart());
});
