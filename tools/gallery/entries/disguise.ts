import { Mgr } from '#game/main/mgr';
import { DisguiseInfo } from '#game/module/disguise/disguiseMessages';
import type { Entries } from '../page';
import { loadAtlas, loadItemIcons } from '../sampling';

const ownedDisguise = (disguiseId: number, disguiseUp = 1, disguiseStar = 0) =>
  new DisguiseInfo({ disguiseId, disguiseUp, disguiseStar });

async function prepareDisguises(...owned: DisguiseInfo[]): Promise<void> {
  await Promise.all([
    ...['outfits', 'zhujiemian', 'yirong'].map((name) => loadAtlas(`other/${name}`)),
    loadItemIcons(),
  ]);
  const { disguise } = Mgr;
  disguise.disguiseList = owned;
  for (const one of owned) disguise.disguiseHashList.Put(one.disguiseId, one);
  disguise.useDisguiseId = 1;
}

async function openAdvancement(disguiseId: number, rank: number, stars: number) {
  await prepareDisguises(ownedDisguise(disguiseId, rank, stars));
  Mgr.disguise.chooseId = disguiseId;
  return Mgr.uiMgr.ShowPanelByType('YiRongJinjieExt');
}

export default {
  async choose() {
    await prepareDisguises(ownedDisguise(1, 2, 4), ownedDisguise(2));
    Mgr.disguise.chooseId = 3;
    Mgr.disguise.useDisguiseId = 0;
    Mgr.uiMgr.ShowPanelByType('YiRongPanelExt');
  },

  async wornDisguise() {
    await prepareDisguises(ownedDisguise(1, 2, 4), ownedDisguise(2));
    Mgr.uiMgr.ShowPanelByType('YiRongPanelExt');
  },

  async stars() {
    await openAdvancement(8, 2, 4);
  },

  async lastStar() {
    const screen = await openAdvancement(18, 1, 10);
    screen.Success();
  },

  async breakThrough() {
    const screen = await openAdvancement(8, 2, 10);
    await loadAtlas('other/head');
    screen.btnTupo.ClickCallback(null as never);
  },

  async highestRank() {
    await openAdvancement(15, 10, 10);
  },

  async newDisguise() {
    await prepareDisguises();
    Mgr.uiMgr.ShowPanelByType('NewFuncCueExt').ShowDisguise(8);
  },
} satisfies Entries;
