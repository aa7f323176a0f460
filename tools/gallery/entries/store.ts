import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { ItemInfo } from '#game/module/backpack/backpackMessages';
import { ResStoreItemInfosMessage } from '#game/module/store/storeMessages';
import type { Entries } from '../page';
import { loadItemIcons } from '../sampling';
import { gearItemIdOf, setUpPlayer } from './player';

const depotItems: readonly (readonly [item: number, count: number])[] = [
  [gearItemIdOf(8, 0), 1],
  [3005, 3],
  [3006, 5],
  [gearItemIdOf(8, 6), 1],
  [2101, 10],
  [4403, 4],
  [5404, 2],
  [gearItemIdOf(7, 1), 1],
  [508001, 26],
  [132, 12],
  [116, 38],
];

export default {
  async finds() {
    await loadItemIcons();
    setUpPlayer();
    const items = depotItems.map(
      ([itemModelId, num], i) => new ItemInfo({ itemId: new Long(i + 1), itemModelId, num, gridId: i + 1 }),
    );
    Mgr.store.RecvResStoreItemInfosMessage(new ResStoreItemInfosMessage({ cellnum: 200, items, type: 2 }));
    Mgr.uiMgr.ShowPanelByType('CangKuPanelExt');
    return undefined;
  },
} satisfies Entries;
