import { PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import type { ChooseServerPanelExt } from '#game/module/login/chooseServerPanelExt';
import type { DengLuPanelExt } from '#game/module/login/dengLuPanelExt';
import { files } from '#platform/files';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import { loadTexture } from '#platform/texture';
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

let picture: SpriteFrame | undefined;

/** What the game's root puts behind these screens. */
async function Backdrop(): Promise<void> {
  picture ??= await new Promise<SpriteFrame>((done) =>
    loadTexture(files.urlOf('res/ui/image/load/bg2.jpg'), (texture) => done(new SpriteFrame(texture))),
  );
  // It stays for the next screen.
  picture.retain();
  Mgr.login.loadBackground = new Sprite(picture);
}

async function login(): Promise<DengLuPanelExt> {
  await Backdrop();
  GameConfig.serverList = servers;
  const panel = Mgr.login.ShowLogin();
  panel.ShowDeluUI();
  return panel;
}

async function choose(): Promise<ChooseServerPanelExt> {
  await login();
  GameConfig.roleData = [1, 3, 4].map((serverId) => ({ serverId, roleName: `青衫客${serverId}`, level: 40, job: 1 }));
  const panel = Mgr.uiMgr.ShowPanelByType('ChooseServerPanelExt', PanelLayer.TOP);
  panel.UpdateSever(servers);
  return panel;
}

export default {
  async enter() {
    await login();
    return undefined;
  },
  async loading() {
    const panel = await login();
    panel.ShowProgress(8);
    panel.SetProgress(5);
    panel.virtualProgress = 4;
    return undefined;
  },
  async servers() {
    await choose();
    return undefined;
  },
  async roles() {
    const panel = await choose();
    panel.selectedType = 1;
    panel.UpdateSever();
    return undefined;
  },
  async create() {
    await Backdrop();
    Mgr.uiMgr.ShowPanelByType('CreateRolePanelExt');
    return undefined;
  },
  async createWoman() {
    await Backdrop();
    Mgr.uiMgr.ShowPanelByType('CreateRolePanelExt').ButtonChose(2);
    return undefined;
  },
} satisfies Entries;
