import { director } from '#platform/director';
import { BootPictures } from '../../../src/bootPictures.ts';
import { GameRootScene } from '../../../src/gameRootScene.ts';
import type { HotUpdatePanel } from '../../../src/hotUpdatePanel.ts';
import type { Entries, Entry } from '../page.ts';

/** The first screen, whose program never comes. */
const boot =
  (show: (panel: HotUpdatePanel) => void): Entry =>
  async () => {
    const units = { List: () => new Promise<string[]>(() => {}), Load() {}, Game: () => null! };
    const scene = new GameRootScene(units, await BootPictures.load());
    scene.setContentSize(director.winWidth, director.winHeight);
    // The panel is there once the scene is on the stage.
    setTimeout(() => show(scene.hotUpdatePanel), 100);
    return scene;
  };

export default {
  updating: boot((panel) => {
    panel.LoadProgress(37);
  }),
} satisfies Entries;
