import { PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import type { ChooseServerPanelExt } from '#game/module/login/chooseServerPanelExt';
import type { CreateRolePanelExt } from '#game/module/login/createRolePanelExt';
import type { DengLuPanelExt } from '#game/module/login/dengLuPanelExt';
import { GameConfig, type ServerRecord } from '../../../src/gameConfig';
import type { Entries } from '../page.ts';

const names = ['听雨楼', '青城山', '桃花渡', '雁门关', '剑阁', '洞庭', '药王谷', '沧浪亭', '断桥'];
const servers = names.map(
  (NAME, i): ServerRecord => ({
    SERVER_IP: '',
    SERVER_PORT: 0,
    LOGIN_TYPE: 1,
    USER_NAME: '',
    PASSWORD: '',
    PLATFORM: '',
    SERVER_ID: i + 1,
    NAME,
    OPENDAYS: i < 2 ? i + 1 : 40,
    OPEN_TIME: 100 - i,
    STATE: i === 4 ? 2 : 1,
  }),
);

function login(): DengLuPanelExt {
  GameConfig.serverList = servers;
  const panel = Mgr.login.ShowLogin();
  panel.ShowDeluUI();
  return panel;
}

function choose(): ChooseServerPanelExt {
  login();
  GameConfig.roleData = [1, 3, 4].map((serverId) => ({ serverId, roleName: `青衫客${serverId}`, level: 40, job: 1 }));
  const panel = Mgr.uiMgr.ShowPanelByType<ChooseServerPanelExt>('ChooseServerPanelExt', PanelLayer.TOP);
  panel.UpdateSever(servers);
  return panel;
}

export default {
  enter: () => void login(),
  loading() {
    const panel = login();
    panel.ShowProgress(8);
    panel.SetProgress(5);
    panel.virtualProgress = 4;
  },
  servers: () => void choose(),
  roles() {
    const panel = choose();
    panel.selectedType = 1;
    panel.UpdateSever();
  },
  create: () => void Mgr.uiMgr.ShowPanelByType('CreateRolePanelExt'),
  createWoman() {
    Mgr.uiMgr.ShowPanelByType<CreateRolePanelExt>('CreateRolePanelExt').ButtonChose(2);
  },
} satisfies Entries;
