import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType as channels } from '#game/module/chat/chatChannel';
import {
  FriendRelationInfo,
  RecFriendInfo,
  ResApplyMapFriendMessage,
  ResFriendListInfoMessage,
  ResRecFriendListMessage,
  ResSearchFriendResultMessage,
} from '#game/module/friend/friendMessages';
import { EnumRelationType as relations } from '#game/module/friend/relations';
import { ResPlayerBriefMessage } from '#game/module/player/playerMessages';
import { PlayerBriefInfo } from '#game/module/player/playerRecords';
import type { Entries } from '../page';
import { loadAtlases } from '../sampling';
import { receiveChatMessage } from './chat';

const people = [
  [1, 2, '月下仙', 118, 1],
  [5, 1, '夜行人', 121, 1],
  [2, 2, '红袖添香', 96, 1],
  [6, 1, '斗笠客', 104, 1],
  [7, 1, '一剑霜寒', 132, 0],
  [3, 2, '梅花三弄', 88, 0],
] as const;

const relationsOfType = (relationType: number) =>
  people.map(
    ([id, sex, name, level, state], i) =>
      new FriendRelationInfo({
        playerId: new Long(id),
        name,
        level,
        sex,
        state,
        relationType,
        lastChatTime: new Long(1000 - i),
      }),
  );

async function receiveFriends(): Promise<void> {
  await loadAtlases('youjian', 'haoyou', 'zhujiemian');
  Mgr.chat.Reset();
  Mgr.friend.Reset();
  Mgr.player.mainPlayer.sid = new Long(4);
  Mgr.friend.RecvResFriendListInfoMessage(
    new ResFriendListInfoMessage({
      friendList: relationsOfType(relations.FRIEND_LIST),
      latelyList: relationsOfType(relations.RECENT_LIST),
    }),
  );
}

const playerBrief = ([id, job, name, level]: (typeof people)[number]) =>
  new PlayerBriefInfo({ playerid: new Long(id), playerName: name, level, job });

export default {
  async talk() {
    await receiveFriends();
    receiveChatMessage(5, 1, '夜行人', channels.PRIVATE, '亥时桥头见。');
    for (const [text, item] of [
      ['今夜潜龙潭的水涨了，龙影又现。'],
      ['', 6404],
      ['莫忘了带酒。#10017'],
      ['#10022'],
    ] as const)
      receiveChatMessage(1, 2, '月下仙', channels.PRIVATE, text, item);
    const ShowChat = (isOpen: boolean) => {
      if (isOpen) Mgr.friend.OpenWindow().friendPanel!.SelectPlayer(new Long(1));
      else Mgr.uiMgr.HidePanelByType('YoujianPanelExt');
    };
    const AddMessage = (i: number) =>
      receiveChatMessage(1, 2, '月下仙', channels.PRIVATE, `第${i}句：今夜潜龙潭的水又涨了#10001`);
    Object.assign(window, { sampleChat: { AddMessage, ShowChat } });
    ShowChat(true);
    return undefined;
  },
  /** The window of a player without friends. */
  async withoutFriends() {
    await receiveFriends();
    Mgr.friend.Reset();
    Mgr.friend.OpenWindow();
    return undefined;
  },
  async suggestions() {
    await receiveFriends();
    const panel = Mgr.friend.OpenWindow();
    panel.ChangePanel(panel.ADD_FRIEND_PANEL);
    const infos = people.map(
      ([id, icon, name, level]) => new RecFriendInfo({ playerId: new Long(id + 8), name, level, icon }),
    );
    Mgr.friend.RecvResRecFriendListMessage(new ResRecFriendListMessage({ recFriendInfos: infos.slice(0, 4) }));
    Mgr.friend.RecvResSearchFriendResultMessage(new ResSearchFriendResultMessage({ recFriendInfo: infos.slice(4) }));
    return undefined;
  },
  async friendRequests() {
    await loadAtlases('haoyou', 'zhujiemian');
    Mgr.friend.Reset();
    Mgr.friend.RecvResApplyMapFriendMessage(
      new ResApplyMapFriendMessage({ playerIdList: people.map(([id]) => new Long(id)) }),
    );
    const panel = Mgr.uiMgr.ShowPanelByType('ApplyFriendPanelExt');
    panel.UpdateApplyList(new ResPlayerBriefMessage({ playerBriefs: people.map(playerBrief) }));
    return undefined;
  },
  async menu() {
    await receiveFriends();
    const panel = Mgr.uiMgr.ShowPanelByType('MenuPanelExt');
    panel.UpdateInformation(
      new ResPlayerBriefMessage({ playerBriefs: [playerBrief([9, 2, '桂花满袖', 66, 1] as never)] }),
    );
    return undefined;
  },
} satisfies Entries;
