import { Mgr } from '#game/main/mgr';
import { ResGetLandInfoToGameMessage } from '#game/module/weal/wealMessages';
import type { Entries } from '../page';
import { loadAtlases } from '../sampling';

async function openSevenDayRewards(landDay: number, claimedCount: number): Promise<undefined> {
  await loadAtlases('qiredenglu', 'zhujiemian');
  const giftId = Array.from({ length: claimedCount }, (_, i) => i + 1);
  Mgr.weal.RecvResGetLandInfoToGameMessage(new ResGetLandInfoToGameMessage({ landDay, giftId }));
  Mgr.uiMgr.ShowPanelByType('QiridengluPanelExt');
}

export default {
  figure: () => openSevenDayRewards(5, 4),
  firstDay: () => openSevenDayRewards(1, 0),
  rings: () => openSevenDayRewards(4, 3),
  gem: () => openSevenDayRewards(6, 5),
  last: () => openSevenDayRewards(3, 3),
  fox: () => openSevenDayRewards(2, 1),
} satisfies Entries;
