import { director } from '#platform/director';
import { BootPictures } from '../../../src/bootPictures.ts';
import { GameRootScene } from '../../../src/gameRootScene.ts';
import type { HotUpdatePanel } from '../../../src/hotUpdatePanel.ts';
import type { Entries, Entry } from '../page.ts';

let picturesPromise: Promise<BootPictures> | undefined;

/** Shows the loading screen, which waits for a program that never loads. */
const bootScreen =
  (show: (panel: HotUpdatePanel) => void): Entry =>
  async () => {
    const units = { GetUnits: () => new Promise<string[]>(() => {}), LoadUnits() {}, GetGame: () => null! };
    const scene = new GameRootScene(units, await (picturesPromise ??= BootPictures.load()));
    scene.setContentSize(director.winWidth, director.winHeight);
    const { onEnter } = scene;
    scene.onEnter = () => {
      onEnter.call(scene);
      show(scene.hotUpdatePanel);
    };
    return scene;
  };

export default {
  checking: bootScreen(() => {}),
  updating: bootScreen((panel) => {
    panel.LoadProgress(62);
    panel._loadingText.text = '资源文件下载中，请保持游戏处于打开状态';
    // Sets the progress at once, without the boat's animation.
    panel.update(1);
  }),
  failed: bootScreen((panel) => {
    panel.LoadProgress(62);
    panel.update(1);
    panel.ShowFailure('更新失败，请尝试切换网络再试', () => {});
  }),
} satisfies Entries;
