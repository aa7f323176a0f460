import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { GuildEnum } from '#game/module/guild/guildEnum';
import { EnumZoneActiveType as kinds } from '#game/module/majorevents/enumZoneActiveType';
import { BosssPanelType } from '#game/module/monster/bossLists';
import { MasterBucketUtil } from '#game/module/timeactivities/masterBucketUtil';
import { OpenFuncUtil } from '#game/ways/openFuncUtil';
import { EnumGrossipType } from '#game/ways/razezHall';

const { PANEL_LIST, PANEL_BOSS } = GuildEnum;
const castingMap = 1003;

const ShowGuildWar = () => Mgr.gossip.razezPanel?.ChangeView(EnumGrossipType.TYPE_GUILD);

function ShowGuildBoss(): void {
  const isAlone = Mgr.player.mainPlayer.guildId.IsZero();
  if (isAlone) Mgr.tips.ShowNotice('请先加入一个帮会');
  Mgr.uiMgr.ShowPanelByType('GuildPanelExt').ChangePanel(isAlone ? PANEL_LIST : PANEL_BOSS);
}

/** Where the events take place; some have a page in the same window, which stays. */
const ways: Readonly<Record<number, () => unknown>> = {
  [kinds.TYPE_GUARDCPITAL]: () => Mgr.guardcpital.Fly2ActivityArea(),
  [kinds.TYPE_SWORD]: () => Mgr.sword.SendReqEnterSwordZoneMessage(),
  [kinds.TYPE_HUSONG]: () => Mgr.convoy.FlyNpc(),
  [kinds.TYPE_GUILD]: () => {
    Mgr.chat.curChatChannel = EnumChatChannelType.FACTION;
    Mgr.chat.ShowHideChatPanel(true);
  },
  [kinds.TYPE_ZONE]: () => Mgr.zoneteam.RequestZoneListData(),
  [kinds.TYPE_WORLDBOSS]: OpenFuncUtil.OpenWorldBoss,
  [kinds.TYPE_GUILDBOSS]: ShowGuildBoss,
  [kinds.TYPE_MASTERBUCKET]: () => MasterBucketUtil.Fly2ActivityArea(),
  [kinds.TYPE_ZHUJIANTIANXIA]: () => Mgr.map.SendReqGoldMapTransMessage(castingMap),
  [kinds.TYPE_ERENGU]: () => Mgr.uiMgr.ShowPanelByType('WorldBossPanelExt').ChangePanel(BosssPanelType.VIP4ERENGU),
  [kinds.TYPE_DOUBLEGUAJI]: () => Mgr.task.GoHunting(),
  [kinds.TYPE_KINGGUID]: ShowGuildWar,
  [kinds.TYPE_KINGNEUTRAL]: ShowGuildWar,
};
const inside: readonly number[] = [kinds.TYPE_KINGGUID, kinds.TYPE_KINGNEUTRAL];

export function GoToEvent(type: number): void {
  ways[type]?.();
  // He needs no other call.
  Mgr.activeMark.Hide(type);
  if (!inside.includes(type)) Mgr.uiMgr.HidePanelByType('RazezPanelExt');
}
