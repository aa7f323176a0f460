import { Mgr } from '#game/main/mgr';
import { SimpleItemInfo } from '#game/module/backpack/backpackMessages';
import { ChatSetInfo, PlugSetInfo, ResPlugSetInfoMessage, SysSetInfo } from '#game/module/plugset/plugsetMessages';
import { SetTypeEnum } from '#game/module/plugset/setTypeEnum';
import { GameConfig } from '../../../src/gameConfig';
import type { Entries } from '../page';
import { loadAtlas, loadItemIcons } from '../sampling';
import { setUpPlayer } from './player';

async function openSettings(page: number): Promise<undefined> {
  await Promise.all(['other/shezhi', 'other/zhujiemian'].map(loadAtlas));
  setUpPlayer();
  GameConfig.current = { NAME: '听雨一区', USER_NAME: 'qingshan' } as never;
  Mgr.player._exitRemainTime = 27_131;
  Mgr.plugset.RecvResPlugSetInfoMessage(
    new ResPlugSetInfoMessage({
      plugsetinfo: new PlugSetInfo({ range: 1, pickup: 128 + 27, skillauto: 1 }),
      sysSetInfo: new SysSetInfo({ music: 128 + 70, sound: 40, performance: 2, shield: 2, banInviteGuild: 1 }),
      chatSetInfo: new ChatSetInfo({ channelDisplay: 29, wifiAutoPlay: 15, noWifiAutoPlay: 1 }),
    }),
  );
  Mgr.uiMgr.ShowPanelByType('SettingPanelExt').ChangePanel(page);
}

async function showOfflineRewards(): Promise<undefined> {
  await loadItemIcons();
  setUpPlayer();
  const foundItems = [
    [2001, 14],
    [500101, 6],
    [102030, 1],
    [102000, 1],
    [5301, 3],
    [101040, 2],
  ];
  const items = foundItems.map(([itemModelId, num]) => new SimpleItemInfo({ itemModelId, num }));
  Mgr.uiMgr.ShowPanelByType('TuojiguaMainExt').SetInfo(28_000, 800, 184_320, items);
}

export default {
  async sex() {
    await loadAtlas('other/zhujiemian');
    setUpPlayer();
    Mgr.uiMgr.ShowPanelByType('BianXingMainExt');
    return undefined;
  },
  debug() {
    Mgr.uiMgr.ShowPanelByType('DebugPanelExt');
  },
  commands() {
    const panel = Mgr.uiMgr.ShowPanelByType('DebugPanelExt');
    panel.ChangePanel(panel.btnCommand);
  },
  offlineRewards: showOfflineRewards,
  fight: () => openSettings(SetTypeEnum.SETTING_HOOK),
  system: () => openSettings(SetTypeEnum.SETTING_SYSTERM),
  chat: () => openSettings(SetTypeEnum.SETTING_CHAT),
  account: () => openSettings(SetTypeEnum.SETTING_ACCOUNT),
} satisfies Entries;
