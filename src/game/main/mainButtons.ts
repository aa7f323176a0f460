import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { IsBuilt } from '#game/net/protocol';
import type { Mark } from '#game/utils/mark';
import { ActivityUtil } from '#game/ways/activityUtil';
import { functionIds as ids } from '#game/ways/functionIds';
import { EnumGrossipType, ShowRazezHall } from '#game/ways/razezHall';
import { type Managers, Mgr } from './mgr';

/**
 * A way from the main screen into a feature. Its button is there once the feature is, and its function is open. A tap opens
 * the screen and closes it again; the red dot follows the `mark` of the manager, if that has one.
 */
export interface MainButton {
  button: string;
  manager: keyof Managers;
  /** What its red dot follows, if that isn't the manager's `mark`. */
  mark?: () => Mark;
  screen?: string;
  /** Asks the manager in place of opening the screen, which comes with the server's answer. */
  asks?: readonly [method: string, ...values: unknown[]];
  /** In place of opening the screen. */
  Ask?: () => void;
  /** Without one it is always open. */
  func?: readonly [main: number, sub: number];
  /** There only while the server runs activities under this key; its dot says that one has a present. */
  activity?: number;
  /** What else must be so. It is asked again when a `Mark` that it has read changes. */
  when?: () => unknown;
  /** Its picture, where that changes, as it stands in the atlas of the main screen. */
  icon?: () => string;
  /** Stays when its bar folds. */
  isKept?: boolean;
}

const { M_SHORTCUT, M_MINIMAP1, M_MINIMAP2, M_MINIMAP3, M_MINIMAP4, M_RECHARGE, M_SPECIAL } = ids;
const [openServer, firstCharge] = [1, 2];

const openingDays = 7;

/** When the days of the server's opening are over, in seconds since 1970: they begin at its first midnight. */
export function OpeningEnd(): number {
  const opened = Mgr.client.serverInfo?.openTime ?? Mgr.player.TotalOnlineTime?.openTime;
  if (!opened) return Number.POSITIVE_INFINITY;
  const firstDay = new Date(opened * 1000);
  return new Date(firstDay.getFullYear(), firstDay.getMonth(), firstDay.getDate() + openingDays).getTime() / 1000;
}

/** The first recharge has its own entry until its presents are taken. */
const HasRecharged = () =>
  ActivityUtil.IsActivityFinishedStatus(firstCharge) && (Mgr.player.rechargeInfo?.all ?? 1) > 0;

/** The row at the foot, from the left. */
export const footButtons: readonly MainButton[] = [
  { button: 'btnRole', manager: 'player', screen: 'PlayerPanelExt', func: [M_SHORTCUT, ids.SHORT_ROLE] },
  { button: 'btnshutong', manager: 'resline', screen: 'ShuTongPanelExt', func: [M_SHORTCUT, ids.SHORT_SHUTONG] },
  { button: 'btnBackpack', manager: 'backpack', screen: 'BackpackPanelExt', func: [M_SHORTCUT, ids.SHORT_BAG] },
  { button: 'btnSkill', manager: 'skill', screen: 'SkillPanelExt', func: [M_SHORTCUT, ids.SHORT_SKILL] },
  { button: 'btnTiangong', manager: 'refining', screen: 'DuanzaoPanelExt', func: [M_SHORTCUT, ids.SHORT_DUANZAO] },
  { button: 'btnGuild', manager: 'guild', screen: 'GuildPanelExt', func: [M_SHORTCUT, ids.SHORT_GUILD] },
  {
    button: 'btnChengjiu',
    manager: 'achievement',
    screen: 'AchievementPanelExt',
    func: [M_SHORTCUT, ids.SHORT_ACHIVEMENT],
  },
  { button: 'btnTujian', manager: 'tujian', screen: 'TujianPanelExt', func: [M_SHORTCUT, ids.SHORT_POKEDEX] },
  { button: 'btnYirong', manager: 'disguise', screen: 'YiRongPanelExt', func: [M_SHORTCUT, ids.SHORT_DISGUISE] },
  {
    button: 'btnShizhuang',
    manager: 'illusion',
    mark: () => Mgr.illusion.cloakMark,
    screen: 'PifengPanelExt',
    func: [M_SHORTCUT, ids.SHORT_CLOAK],
  },
  {
    button: 'btnGenchong',
    manager: 'illusion',
    mark: () => Mgr.illusion.petMark,
    screen: 'GenChongPanelExt',
    func: [M_SHORTCUT, ids.SHORT_PET],
  },
  { button: 'btnRadpacket', manager: 'redpacket', screen: 'RedPacketMainExt' },
  {
    button: 'btnShenzhuang',
    manager: 'refining',
    mark: () => Mgr.refining.divineMark,
    screen: 'ShenZhuangPanelExt',
    func: [M_SPECIAL, ids.SPECIAL_SZ_ENTRY],
  },
];

/** The two rows beside the map, from the map outward. */
export const activityButtons: readonly [first: readonly MainButton[], second: readonly MainButton[]] = [
  [
    {
      button: 'btnShouchong',
      manager: 'dailyactivity',
      Ask: ActivityUtil.OpenRecharge,
      activity: firstCharge,
      icon: () => (ActivityUtil.IsActivityFinishedStatus(firstCharge) ? 'shuangbeifanli' : 'sc2_btn'),
      isKept: true,
    },
    {
      button: 'btnVip',
      manager: 'vip',
      screen: 'RechargePanelExt',
      func: [M_MINIMAP1, ids.MINIMAP1_VIP],
      when: HasRecharged,
      isKept: true,
    },
    {
      button: 'btnKaifu',
      manager: 'dailyactivity',
      Ask: () => ActivityUtil.OpenGuidePanel(openServer),
      activity: openServer,
      icon: () => (OpeningEnd() > Mgr.login.GetServerTime() / 1000 ? 'kfhd_btn' : 'jingcaihuodong'),
      isKept: true,
    },
    {
      button: 'btnWordboss',
      manager: 'monster',
      screen: 'WorldBossPanelExt',
      func: [M_MINIMAP1, ids.MINIMAP1_WORLDBOSS],
      isKept: true,
    },
    { button: 'btnTanwei', manager: 'stall', screen: 'TanweiPanelExt', func: [M_MINIMAP1, ids.MINIMAP1_STALL] },
    { button: 'btnDanren', manager: 'zone', screen: 'BattlePanelExt', func: [M_MINIMAP1, ids.MINIMAP1_DANRENFB] },
    {
      button: 'btnDuoren',
      manager: 'crossteam',
      asks: ['RequestZoneListData'],
      func: [M_MINIMAP1, ids.MINIMAP1_DUORENFB],
    },
  ],
  [
    {
      button: 'btnDating',
      manager: 'gossip',
      screen: 'RazezPanelExt',
      Ask: () => ShowRazezHall(EnumGrossipType.TYPE_ACTIVITY),
      func: [M_MINIMAP3, ids.MINIMAP3_ACTIVE],
      isKept: true,
    },
    {
      button: 'btnCike',
      manager: 'gossip',
      mark: () => Mgr.gossip.allWarn,
      screen: 'RazezPanelExt',
      Ask: () => ShowRazezHall(EnumGrossipType.TYPE_DAY),
      func: [M_MINIMAP4, ids.MINIMAP4_RAZEZ],
      isKept: true,
    },
    {
      button: 'btnTouzi',
      manager: 'bank',
      screen: 'InvestPlanMainExt',
      func: [M_RECHARGE, ids.RECHARGE_TOUZI],
      isKept: true,
    },
    { button: 'btnShop', manager: 'shop', screen: 'ShopMainExt', func: [M_MINIMAP1, ids.MINIMAP1_SHOP], isKept: true },
    {
      button: 'btnQiri',
      manager: 'weal',
      screen: 'QiridengluPanelExt',
      func: [M_MINIMAP2, ids.MINIMAP1_7DAY_LOGIN],
      when: () => Mgr.weal.areDaysLeft.count,
    },
    { button: 'btnXunbao', manager: 'store', screen: 'XunBaoPanelExt', func: [M_MINIMAP2, ids.MINIMAP2_TREASURE] },
    {
      button: 'btnFuliDating',
      manager: 'sign',
      screen: 'FulidatingPanelExt',
      func: [M_MINIMAP2, ids.MINIMAP2_WELFARE],
    },
    {
      button: 'btnPaihangbang',
      manager: 'top',
      asks: ['SendReqToplistToGameMessage', 0, 1, 0, 99, 0],
      func: [M_MINIMAP2, ids.MINIMAP2_RANK],
    },
  ],
];

/** Whether the client has the feature. */
export function IsThere({ manager, asks, screen }: MainButton): boolean {
  const owner = Mgr[manager] as object as Record<string, unknown>;
  if (!IsBuilt(owner) || (screen && !PanelClassDic[screen])) return false;
  return !asks || typeof owner[asks[0]] === 'function';
}

export const ButtonOf = (main: number, sub: number): MainButton | undefined =>
  [...footButtons, ...activityButtons.flat()].find(({ func }) => func?.[0] === main && func[1] === sub);
