import '#platform/findLast';
import { assign } from '#platform/assign';
import { director } from '#platform/director';
import { events } from '#platform/events';
import { watchFaults } from '#platform/faultReports';
import { files } from '#platform/files';
import { fontPartPath, fontParts } from '#platform/fontParts';
import { loadFont, loadFontInParts } from '#platform/fonts';
import { hostLink } from '#platform/hostLink';
import { logError, reportFault } from '#platform/log';
import { Socket } from '#platform/socket';
import { storage } from '#platform/storage';
import { webPage } from '#platform/webPage';
import { BootPictures } from './bootPictures';
import { ApplyPresets, GameConfig } from './gameConfig';
import { type Game, GameRootScene, type UnitLoader } from './gameRootScene';
import { installedGame } from './hotUpdatePanel';

/** The whole game as a single unit, which an update can replace. */
class PackedGame implements UnitLoader {
  private game: Game | null = null;
  /** Loads while the font is unpacked and the update is checked. After an update the page starts anew anyway. */
  private readonly unit = import('#game/main/gameMain');

  constructor() {
    // An error is reported when `LoadUnits` awaits the unit.
    this.unit.catch(() => webPage?.retryStart());
  }

  GetUnits(): string[] {
    return ['game'];
  }

  async LoadUnits(): Promise<void> {
    this.game = (await this.unit).GameMain;
  }

  GetGame(): Game {
    const game = this.game!;
    return {
      GameStart(stage) {
        game.GameStart(stage);
        // The game was built at its design size, so it is told the window's real one.
        const onResize = () => events.emit('JxResizeEvent', { width: director.winWidth, height: director.winHeight });
        events.on('resize', onResize);
        onResize();
      },
      OnFrame: (dt) => game.OnFrame(dt),
    };
  }
}

/** The name of the font in all texts, and the path of its file if `GameConfig.hasWholeFont`. */
const fontPath = 'res/font/dfpyuanw7.ttf';

const loadGameFont = (): Promise<void> =>
  // The file itself stays on players' disks when a later version comes without it.
  GameConfig.hasWholeFont
    ? loadFont(fontPath, files.urlOf(fontPath))
    : loadFontInParts(
        fontPath,
        fontParts().map((ranges, part) => ({
          url: files.urlOf(fontPartPath(part)),
          unicodeRange: ranges.map(([first, last]) => `U+${first.toString(16)}-${last.toString(16)}`).join(),
        })),
      );

/** Pauses before the second and the third attempt. */
const retryPausesMs = [500, 1500];

/** Tries up to three times, since a single failed request shouldn't stop the start. */
async function WithRetries<T>(load: () => Promise<T>): Promise<T> {
  for (const pause of retryPausesMs)
    try {
      return await load();
    } catch (error) {
      logError(String(error));
      await new Promise((done) => setTimeout(done, pause));
    }
  return load();
}

/** Prepares what the first scene needs: host, settings, files and font. */
async function start(): Promise<void> {
  const host = await WithRetries(hostLink.open);
  watchFaults(`Client ${host.version}, engine ${host.settings.engineVersion}`);
  assign(GameConfig, host.settings, { hostVersion: host.hostVersion });
  ApplyPresets();
  Socket.relayUrl = host.settings.RELAY_URL ?? '';
  installedGame.version = host.version;
  storage.open(host.storage);
  files.open(host.files, host.program);
  const updated = storage.getItem('HotUpdateStoragePath');
  if (updated) files.addSearchPath(updated, true);

  const game = new PackedGame();
  const [pictures] = await Promise.all([
    WithRetries(BootPictures.load),
    director.start(document.body),
    WithRetries(loadGameFont),
  ]);
  const scene = new GameRootScene(game, pictures);
  scene.bRelease = true;
  director.runScene(scene);
}

start().catch((error) => {
  reportFault('start', error);
  const message = document.createElement('p');
  // Beside a host, only opening the game anew drops an update that can't start.
  message.textContent = '游戏无法启动。请检查网络，关闭后重新打开，或换用新版 Chrome、Edge、Firefox 或 Safari。';
  // Replaces the picture, which would otherwise cover the message.
  document.body.replaceChildren(message);
  document.addEventListener('click', () => director.restart());
  void webPage?.retryStart();
});
