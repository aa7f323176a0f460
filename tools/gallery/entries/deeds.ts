import { Mgr } from '#game/main/mgr';
import {
  AchievementInfo,
  ResAchievementPointToClientMessage,
  ResSendAchievementDataInfoMessage,
} from '#game/module/achievement/achievementMessages';
import type { Entries } from '../page';
import { loadAtlas, loadAtlases } from '../sampling';

const achievementValues = [52, 86, 1200, 36, 18, 40, 12, 3, 6, 24];

async function openAchievements() {
  await loadAtlases('ground-deeds', 'chengjiu');
  await loadAtlas('other/zhujiemian');
  Mgr.achievement.RecvResSendAchievementDataInfoMessage(
    new ResSendAchievementDataInfoMessage({
      rewardAchievementIds: [100, 101, 102, 103, 104, 105, 106, 200, 203],
      achievementDataInfo: achievementValues.map((value, i) => new AchievementInfo({ achievementType: i + 1, value })),
    }),
  );
  Mgr.achievement.RecvResAchievementPointToClientMessage(
    new ResAchievementPointToClientMessage({ achievementPoint: 336 }),
  );
  return Mgr.uiMgr.ShowPanelByType('AchievementPanelExt');
}

export default {
  async overview() {
    await openAchievements();
    return undefined;
  },
  async chapter() {
    (await openAchievements()).ShowPanelById(200);
    return undefined;
  },
  async newAchievement() {
    await loadAtlases('chengjiu');
    Mgr.uiMgr.ShowPanelByType('AchievementFrameExt').SetData([201]);
    return undefined;
  },
} satisfies Entries;
