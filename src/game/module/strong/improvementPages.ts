import type { Panels } from '#engine/ui/base/panelClassDic';
import { Q_newfunc } from '#game/data/bean/functions';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { armorPage, divinePage } from '#game/module/player/playerMarks';
import { DuanzaoTypeEnum as pages } from '#game/module/refining/forgePages';
import { BtnGroupUtil as ids } from '#game/ways/btnGroupUtil';
import { EnumGrossipType, ShowRazezHall } from '#game/ways/razezHall';
import { ElseStrongEnum as types } from './elseStrongEnum';

/** Where an improvement is made. */
interface ImprovementPage {
  name: string;
  functionIds: readonly [main: number, sub: number];
  screen: keyof Panels;
  /** Opens the right page, if opening the window isn't enough. */
  OpenPage?(): unknown;
}

const { HORSE, DRAGON, GUANGWU, WUXUE, STEP, SHUTONG, BAOQI, JIANLING, ZHAOSHI } = EnumResline;

const CreateRolePage = (name: string, page: number, ...functionIds: [number, number]): ImprovementPage => ({
  name,
  functionIds,
  screen: 'PlayerPanelExt',
  OpenPage: () => Mgr.uiMgr.ShowPanelByType('PlayerPanelExt').ChangePage(page),
});
const CreateBookBoyPage = (name: string, line: number, ...functionIds: [number, number]): ImprovementPage => ({
  name,
  functionIds,
  screen: 'ShuTongPanelExt',
  OpenPage: () => Mgr.uiMgr.ShowPanelByType('ShuTongPanelExt').ChangePanel(line),
});
type ForgeWindow = 'DuanzaoPanelExt' | 'ShenZhuangPanelExt';
const CreateForgePage = (
  name: string,
  page: number,
  sub: number,
  screen: ForgeWindow = 'DuanzaoPanelExt',
): ImprovementPage => ({
  name,
  functionIds: [ids.M_FORGR, sub],
  screen,
  OpenPage: () => Mgr.uiMgr.ShowPanelByType(screen).ChangePanel(page),
});

const improvementPages: Readonly<Record<number, ImprovementPage>> = {
  [types.ELSE_ZHANJIA]: CreateRolePage('光羽淬炼', armorPage, ids.M_ROLE, ids.ROLE_ARMOR),
  [types.ELSE_SKILL]: {
    name: '被动技能',
    functionIds: [ids.M_SHORTCUT, ids.SHORT_SKILL],
    screen: 'SkillPanelExt',
    OpenPage: () => Mgr.uiMgr.ShowPanelByType('SkillPanelExt').ChangePanel('panel_static'),
  },
  [types.ELSE_UP]: CreateForgePage('装备强化', pages.EQUIP_UP, ids.FORGR_UP),
  [types.ELSE_INLAY]: CreateForgePage('宝石镶嵌', pages.EQUIP_INLAY, ids.FORGR_INLAY),
  [types.ELSE_COMPOSE]: CreateForgePage('宝石合成', pages.EQUIP_COMPOSE_NEW, ids.FORGR_COMPOSE),
  [types.ELSE_MELTING]: CreateForgePage('装备熔炼', pages.EQUIP_MELTING, ids.FORGR_MELT),
  [types.ELSE_REFINE]: CreateForgePage('装备精炼', pages.EQUIP_REFINE, ids.FORGR_REFINE),
  [types.ELSE_SUIT]: CreateForgePage('套装打造', pages.EQUIP_SUIT, ids.FORGR_SUIT, 'ShenZhuangPanelExt'),
  [types.ELSE_GUILDSKILL]: {
    name: '帮会技能',
    functionIds: [ids.M_SHORTCUT, ids.SHORT_GUILD],
    screen: 'GuildPanelExt',
    OpenPage: () => Mgr.uiMgr.ShowPanelByType('GuildPanelExt').ChangePanel('guild_panel_skill'),
  },
  [types.ELSE_TUJIAN]: { name: '怪物图鉴', functionIds: [ids.M_SHORTCUT, ids.SHORT_POKEDEX], screen: 'TujianPanelExt' },
  [types.ELSE_TOUXIAN]: {
    name: '角色头衔',
    functionIds: [ids.M_ROLE, ids.ROLE_HONOR],
    screen: 'TouXianPanelExt',
  },
  [types.ELSE_CHENGHAO]: {
    name: '角色称号',
    functionIds: [ids.M_ROLE, ids.ROLE_TITLE],
    screen: 'ChengHaoPanelExt',
  },
  [types.ELSE_MORVEL]: {
    name: '太玄阵',
    functionIds: [ids.M_RAZEZ, ids.RAZEZ_RAZEZ],
    screen: 'RazezPanelExt',
    OpenPage: () => ShowRazezHall(EnumGrossipType.TYPE_DAY),
  },
  [types.ELSE_YIRONG]: {
    name: '角色易容',
    functionIds: [ids.M_SHORTCUT, ids.SHORT_DISGUISE],
    screen: 'YiRongPanelExt',
  },
  [types.ELSE_SHIZHUANG]: {
    name: '角色时装',
    functionIds: [ids.M_SHORTCUT, ids.SHORT_FASHION],
    screen: 'ShizhuangPanelExt',
    // The window opens when the server has answered.
    OpenPage: () => Mgr.fasion.SendReqFashionPanelMessage(),
  },
  [types.ELSE_RIDE]: CreateRolePage('坐骑进阶', HORSE, ids.M_JINJIE, ids.JINJIE_HOURSE),
  [types.ELSE_DRAGON]: CreateRolePage('法器进阶', DRAGON, ids.M_JINJIE, ids.JINJIE_FAQI),
  [types.ELSE_GUANGWU]: CreateRolePage('光武进阶', GUANGWU, ids.M_JINJIE, ids.JINJIE_GUANGWU),
  [types.ELSE_SHUTONG]: CreateBookBoyPage('书童进阶', SHUTONG, ids.M_JINJIE, ids.JINJIE_SHUTONG),
  [types.ELSE_BAOQI]: CreateBookBoyPage('宝骑进阶', BAOQI, ids.M_JINJIE, ids.JINJIE_BAOQI),
  [types.ELSE_WUXUE]: CreateRolePage('武学进阶', WUXUE, ids.M_ROLE, ids.ROLE_WUXUE),
  [types.ELSE_STEP]: CreateRolePage('脚印进阶', STEP, ids.M_SHUTONG, ids.SHUTONG_JIAOYING),
  [types.ELSE_SHENBING]: CreateRolePage('神兵锤炼', divinePage, ids.M_ROLE, ids.ROLE_SHNEBING),
  [types.ELSE_JIANLING]: CreateBookBoyPage('剑灵进阶', JIANLING, ids.M_SHUTONG, ids.SHUTONG_JIANLING),
  [types.ELSE_JIANZAHO]: CreateBookBoyPage('招式进阶', ZHAOSHI, ids.M_SHUTONG, ids.SHUTONG_JIANZHAO),
};

export const ImprovementTypesIn = (screen: string): number[] =>
  Object.keys(improvementPages)
    .map(Number)
    .filter((type) => improvementPages[type].screen === screen);

export const ImprovementName = (type: number): string => improvementPages[type]?.name ?? '未知名称';

export function IsImprovementOpen(type: number): boolean {
  const page = improvementPages[type];
  return !!page && ids.IsFunctionOpen(...page.functionIds);
}

export function ImprovementIcon(type: number): string {
  const row = Q_newfunc.Get(ids.toKey(...improvementPages[type].functionIds));
  return `other/xingongnengkaiqi/image/tubiao/${row?.q_img_url?.split(';')[0] || '1.png'}`;
}

export function OpenImprovement(type: number): void {
  const { screen, OpenPage: openPage } = improvementPages[type];
  if (openPage) openPage();
  else Mgr.uiMgr.ShowPanelByType(screen);
}
