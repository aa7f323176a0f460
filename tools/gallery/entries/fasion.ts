import { Mgr } from '#game/main/mgr';
import { ResFashionPanelMessage } from '#game/module/fasion/fasionMessages';
import type { Entries } from '../page';
import { setUpPlayer } from './player';

function showWardrobe(fashions: number[], waerFashions: number[], chosenId: number): undefined {
  setUpPlayer();
  Mgr.player.mainPlayer.job = 2;
  Mgr.player.mainPlayer.curFashion = [];
  Mgr.fasion.chooseId = chosenId;
  // Marks the manager as ready, since another entry may have left it waiting for an answer.
  Mgr.fasion.isInit = true;
  Mgr.fasion.RecvResFashionPanelMessage(new ResFashionPanelMessage({ fashions, waerFashions }));
}

export default {
  wardrobe: () => showWardrobe([1, 2, 3, 5], [1], 3),
  weapons() {
    showWardrobe([1, 103, 104], [103], 107);
    const screen = Mgr.fasion.fashionPanel!;
    screen.fashionList = screen.wCountFashion;
    screen.Update();
    return undefined;
  },
} satisfies Entries;
