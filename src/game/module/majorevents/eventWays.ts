import { castingMap } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { GuildEnum } from '#game/module/guild/guildEnum';
import { BosssPanelType } from '#game/module/monster/bossLists';
import { MasterBucketUtil } from '#game/module/timeactivities/masterBucketUtil';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';
import { EnumGrossipType, ShowRazezHall } from '#game/ways/razezHall';
import { EnumZoneActiveType as kinds } from './enumZoneActiveType';

/** To the ground of his guild, if he has one. */
function GoToGuild(): void {
  if (!Mgr.guild.isInGuild) {
    Mgr.tips.ShowNotice('请先加入一个帮会');
    Mgr.uiMgr.ShowPanelByType('GuildPanelExt').ChangePanel(GuildEnum.PANEL_LIST);
    return;
  }
  Mgr.task.Choose({ kind: 'event' });
  Mgr.guild.SendReqGuildEnterForbiddenMessage();
}

/** Answers are what one says there. */
function GoToQuiz(): void {
  if (Mgr.guild.isInGuild) Mgr.chat.OpenChannel(EnumChatChannelType.FACTION);
  GoToGuild();
}

const ShowGuildWar = () => ShowRazezHall(EnumGrossipType.TYPE_GUILD);

interface EventWay {
  icon: string;
  Go(): unknown;
  /** It may only show a page, and he stays. */
  isPage?: boolean;
  /** That page is one of the hall. */
  isInHall?: boolean;
}

/** What takes place at its hours: its sign, and how one gets there. */
export const eventWays: Readonly<Record<number, EventWay>> = {
  [kinds.TYPE_GUARDCPITAL]: { icon: 'swjc_btn', Go: () => Mgr.guardcpital.Fly2ActivityArea() },
  [kinds.TYPE_SWORD]: { icon: 'hslj_btn', Go: () => Mgr.sword.SendReqEnterSwordZoneMessage() },
  [kinds.TYPE_MASTERBUCKET]: { icon: 'zmdb_btn', Go: () => MasterBucketUtil.Fly2ActivityArea() },
  [kinds.TYPE_ZHUJIANTIANXIA]: { icon: 'zhujiantianxia', Go: () => Mgr.map.FlyTo(castingMap) },
  [kinds.TYPE_WORLDBOSS]: { icon: 'sjBOSS_btn', Go: OpenFuncUtil.OpenWorldBoss, isPage: true },
  [kinds.TYPE_GUILD]: { icon: 'bhdt_btn', Go: GoToQuiz, isPage: true },
  [kinds.TYPE_GUILDBOSS]: { icon: 'bangpaishouling', Go: GoToGuild, isPage: true },
  [kinds.TYPE_KINGGUID]: { icon: 'bangpaizhengba', Go: ShowGuildWar, isPage: true, isInHall: true },
  [kinds.TYPE_KINGNEUTRAL]: { icon: 'wangchenglingdi', Go: ShowGuildWar, isPage: true, isInHall: true },
  [kinds.TYPE_HUSONG]: { icon: 'hs_btn', Go: () => Mgr.convoy.GoToCart() },
  [kinds.TYPE_ZONE]: { icon: 'yingxiongjueqi', Go: () => Mgr.zoneteam.RequestZoneListData(), isPage: true },
  [kinds.TYPE_ERENGU]: {
    icon: 'erengu',
    Go: () => Mgr.uiMgr.ShowPanelByType('WorldBossPanelExt').ChangePanel(BosssPanelType.VIP4ERENGU),
    isPage: true,
  },
  [kinds.TYPE_DOUBLEGUAJI]: { icon: 'tjzd_btn', Go: () => Mgr.task.GoHunting(true) },
};

/** From the hall, which steps aside. */
export function GoToEvent(type: number): void {
  Mgr.activeMark.Join(type);
  // He needs no other call.
  Mgr.activeMark.Hide(type);
  if (!eventWays[type]?.isInHall) Mgr.uiMgr.HidePanelByType('RazezPanelExt');
}
