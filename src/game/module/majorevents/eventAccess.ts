import { swordCastingMapId } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { GuildEnum } from '#game/module/guild/guildEnum';
import { BosssPanelType } from '#game/module/monster/bossLists';
import { MasterBucketUtil } from '#game/module/timeactivities/masterBucketUtil';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';
import { EnumGrossipType, ShowRazezHall } from '#game/ways/razezHall';
import { EnumZoneActiveType as kinds } from './enumZoneActiveType';

/** For a player without a guild. */
function ShowGuildList(): void {
  Mgr.tips.ShowNotice('请先加入一个帮会');
  Mgr.uiMgr.ShowPanelByType('GuildPanelExt').ChangePanel(GuildEnum.PANEL_LIST);
}

function ShowGuildBossPage(): void {
  if (Mgr.guild.isInGuild) Mgr.uiMgr.ShowPanelByType('GuildPanelExt').ChangePanel(GuildEnum.PANEL_BOSS);
  else ShowGuildList();
}

/** Sends the player to the guild's map. */
function GoToGuildMap(): void {
  if (!Mgr.guild.isInGuild) {
    ShowGuildList();
    return;
  }
  Mgr.player.StopAll();
  Mgr.guild.SendReqGuildEnterForbiddenMessage();
}

/** Opens the guild's chat channel, in which the quiz is answered. */
const OpenGuildChat = () => Mgr.chat.OpenChannel(EnumChatChannelType.FACTION);

function GoToGuildQuiz(): void {
  if (Mgr.guild.isInGuild) OpenGuildChat();
  GoToGuildMap();
}

const ShowGuildWarPage = () => ShowRazezHall(EnumGrossipType.TYPE_GUILD);

const IsInSwordTrial = () => Mgr.sceneMap.ZoneType === EnumZoneType.TYPE_SWORD;
const IsOutsideDungeons = () => !Mgr.zone.IsInZoneMap();
const CanJoinGuildEvent = () => !IsInSwordTrial() && !Mgr.player.mainPlayer.guildId.IsZero();

interface EventAccess {
  icon: string;
  Join(): unknown;
  /** Returns true if the event's cue may invite the player now. Most events don't call a player out of a dungeon. */
  IsCueAllowed(): boolean;
  /** `Join` opens a page or a list, and the player stays on the map for now. */
  opensPage?: boolean;
  /** The page is one of the daily window. */
  isInDailyWindow?: boolean;
}

/** For each timed event: its icon, when its cue is shown, and how the player joins it. */
export const eventAccessByType: Readonly<Record<number, EventAccess>> = {
  [kinds.TYPE_GUARDCPITAL]: {
    icon: 'swjc_btn',
    IsCueAllowed: () => true,
    Join: () => Mgr.guardcpital.Fly2ActivityArea(),
  },
  [kinds.TYPE_SWORD]: {
    icon: 'hslj_btn',
    IsCueAllowed: () => !IsInSwordTrial(),
    Join: () => Mgr.sword.SendReqEnterSwordZoneMessage(),
  },
  [kinds.TYPE_MASTERBUCKET]: {
    icon: 'zmdb_btn',
    IsCueAllowed: () => !MasterBucketUtil.CheckPlayerInActivityMap(),
    Join: () => MasterBucketUtil.Fly2ActivityArea(),
  },
  [kinds.TYPE_ZHUJIANTIANXIA]: {
    icon: 'zhujiantianxia',
    IsCueAllowed: IsOutsideDungeons,
    Join: () => Mgr.map.FlyToMap(swordCastingMapId),
  },
  [kinds.TYPE_WORLDBOSS]: {
    icon: 'sjBOSS_btn',
    IsCueAllowed: IsOutsideDungeons,
    Join: OpenFuncUtil.OpenWorldBoss,
    opensPage: true,
  },
  [kinds.TYPE_GUILD]: { icon: 'bhdt_btn', IsCueAllowed: CanJoinGuildEvent, Join: GoToGuildQuiz, opensPage: true },
  [kinds.TYPE_GUILDBOSS]: {
    icon: 'bangpaishouling',
    IsCueAllowed: CanJoinGuildEvent,
    Join: GoToGuildMap,
    opensPage: true,
  },
  [kinds.TYPE_KINGGUID]: {
    icon: 'bangpaizhengba',
    IsCueAllowed: IsOutsideDungeons,
    Join: ShowGuildWarPage,
    opensPage: true,
    isInDailyWindow: true,
  },
  [kinds.TYPE_KINGNEUTRAL]: {
    icon: 'wangchenglingdi',
    IsCueAllowed: IsOutsideDungeons,
    Join: ShowGuildWarPage,
    opensPage: true,
    isInDailyWindow: true,
  },
  [kinds.TYPE_HUSONG]: { icon: 'hs_btn', IsCueAllowed: () => true, Join: () => Mgr.convoy.GoToCart() },
  [kinds.TYPE_ZONE]: {
    icon: 'yingxiongjueqi',
    IsCueAllowed: IsOutsideDungeons,
    Join: () => Mgr.zoneteam.RequestZoneListData(),
    opensPage: true,
  },
  [kinds.TYPE_ERENGU]: {
    icon: 'erengu',
    IsCueAllowed: IsOutsideDungeons,
    Join: () => Mgr.uiMgr.ShowPanelByType('WorldBossPanelExt').ChangePanel(BosssPanelType.ERENGU),
    opensPage: true,
  },
};

/** The timetable leads to these events otherwise than their cue: the player stays on the map. */
const joinFromTimetableByType: Readonly<Record<number, () => void>> = {
  [kinds.TYPE_GUILD]: OpenGuildChat,
  [kinds.TYPE_GUILDBOSS]: ShowGuildBossPage,
};

/** Joins an event from the timetable in the daily window, which then closes. */
export function JoinEvent(type: number): void {
  const Join = joinFromTimetableByType[type];
  if (Join) Join();
  else {
    Mgr.activeMark.JoinEvent(type);
    // The event's cue isn't needed any more.
    Mgr.activeMark.HideCue(type);
  }
  if (!eventAccessByType[type]?.isInDailyWindow) Mgr.uiMgr.HidePanelByType('RazezPanelExt');
}
