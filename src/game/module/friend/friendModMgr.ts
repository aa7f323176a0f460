import { HashMap } from '#engine/common/hashMap';
import { EscapeMarkup } from '#engine/common/markup';
import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import type { YoujianPanelExt } from '#game/module/mail/youjianPanelExt';
import { EnumBriefType } from '#game/module/player/playerBriefs';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { Mark } from '#game/utils/mark';
import type { Point } from '#platform/point';
import {
  FriendRelationInfo,
  type RecFriendInfo,
  ReqAddBlackMessage,
  ReqAgreeRefuseApplyFriendMessage,
  ReqApplyFriendMessage,
  ReqApplyListInfoMessage,
  ReqDeleteFriendMessage,
  ReqFriendListInfoMessage,
  ReqRecFriendInfoMessage,
  ReqSearchFriendInfoMessage,
  type ResApplyMapFriendMessage,
  type ResFriendListInfoMessage,
  type ResOperationFriendResultMessage,
  type ResRecFriendListMessage,
  type ResSearchFriendResultMessage,
} from './friendMessages';
import { EnumRelationType as relations } from './relations';

const { FRIEND_LIST, BLACK_LIST, RECENT_LIST } = relations;

type RelationMap = HashMap<FriendRelationInfo>;

function RelationMapOf(players: readonly FriendRelationInfo[]): RelationMap {
  const map: RelationMap = new HashMap();
  for (const one of players) if (!IsLocalPlayer(one.playerId)) map.Put(one.playerId.toString(), one);
  return map;
}

const IsLocalPlayer = (id: Long) => id.Equal(Mgr.player.mainPlayer.sid);

/** The player's friends, black list, recent chat partners and applications for friendship. */
export class FriendModMgr {
  friendList: RelationMap = new HashMap();
  blackList: RelationMap = new HashMap();
  latelyList: RelationMap = new HashMap();
  applyList = new HashMap<Long>();
  /** Ids of players whose friendship was applied for since the server last listed them. */
  private readonly _appliedIds = new Set<string>();
  /** Players whose chat was opened for the first time. The server doesn't know them as partners yet. */
  private _newPartners: FriendRelationInfo[] = [];
  private _menuPlace: Point = { x: 0, y: 0 };
  readonly applicationsMark = new Mark(() => this.applyList.Size());

  /** After a reconnection the player can apply again at once, since an application may have been lost. */
  OnGameEntered(): void {
    this._appliedIds.clear();
    this._UpdateWindows();
    this.SendReqFriendListInfoMessage();
  }

  Reset(): void {
    this.friendList = new HashMap();
    this.blackList = new HashMap();
    this.latelyList = new HashMap();
    this.applyList = new HashMap();
    this._appliedIds.clear();
    this._newPartners = [];
  }

  private get _window() {
    return Mgr.uiMgr.GetPanelByType('YoujianPanelExt');
  }

  GetFriendList(): RelationMap {
    return this.friendList;
  }

  GetBlackList(): RelationMap {
    return this.blackList;
  }

  /** Returns true if the player is on the black list, by id or by name. */
  JugementIsBlacklistPlayer(id: Long, name: string | null): boolean {
    if (this.blackList.IsEmpty()) return false;
    return this.blackList.ContainsKey(id.toString()) || this.blackList.Values().some((one) => one.name === name);
  }

  FindPlayer(id: Long): FriendRelationInfo | null {
    const key = id.toString();
    return this.friendList.Get(key) ?? this.latelyList.Get(key) ?? this.blackList.Get(key);
  }

  IsFriend(id: Long): boolean {
    return this.friendList.ContainsKey(id.toString());
  }

  IsBlocked(id: Long): boolean {
    return this.blackList.ContainsKey(id.toString());
  }

  // Messages

  RecvResFriendListInfoMessage({ friendList, blackList, latelyList }: ResFriendListInfoMessage): void {
    this.friendList = RelationMapOf(friendList);
    this.blackList = RelationMapOf(blackList);
    this.latelyList = RelationMapOf(latelyList);
    for (const stranger of this._newPartners) {
      const key = stranger.playerId.toString();
      if (!this.latelyList.ContainsKey(key)) this.latelyList.Put(key, stranger);
    }
    for (const key of this.blackList.Keys()) this.latelyList.Remove(key);
    this._window?.friendPanel?.UpdateSoon();
    Mgr.uiMgr.GetPanelByType('TeamYaoqingPanelExt')?.UpdateSoon();
    if (Mgr.uiMgr.IsPanelShowByName('YaoqingMainExt'))
      Mgr.uiMgr.GetPanelByType('YaoqingMainExt')?.RequestFriendBriefs();
  }

  RecvResOperationFriendResultMessage(message: ResOperationFriendResultMessage): void {
    const { friendRelationInfo: info, operationType, result, relationType } = message;
    const isAdded = operationType === relations.OPERATION_ADD;
    const key = info.playerId.toString();
    if (result !== relations.OPERATION_RESULT_SUCCESS) {
      this._appliedIds.delete(key);
      this._UpdateApplications();
      this._UpdateWindows();
      return;
    }
    const list = { [FRIEND_LIST]: this.friendList, [BLACK_LIST]: this.blackList, [RECENT_LIST]: this.latelyList }[
      relationType
    ];
    if (isAdded) list?.Put(key, info);
    else {
      list?.Remove(key);
      this._appliedIds.delete(key);
    }
    if (relationType === FRIEND_LIST && isAdded) {
      this.blackList.Remove(key);
      Mgr.chat.AddRemark(info.playerId, `你已添加${EscapeMarkup(info.name)}为好友，现在可以聊天`);
    }
    if (relationType === BLACK_LIST) this._OnBlockedChanged(info.playerId, isAdded);
    this._UpdateApplications();
    this._UpdateWindows();
  }

  /**
   * Called after a player has been blocked or unblocked. A blocked one disappears from the other lists and loses the
   * red dot. For an unblocked one the lists are requested again.
   */
  private _OnBlockedChanged(id: Long, isBlocked: boolean): void {
    if (!isBlocked) {
      this.SendReqFriendListInfoMessage();
      return;
    }
    for (const list of [this.friendList, this.latelyList]) list.Remove(id.toString());
    Mgr.chat.DismissUnread(id);
  }

  /** Updates all windows that show whether a player is a friend. */
  private _UpdateWindows(): void {
    for (const page of [this._window?.friendPanel, this._window?.addfriendPanel]) page?.UpdateSoon();
    for (const name of ['OtherRolePanelExt', 'TeamMemberInfoPanelExt'] as const)
      Mgr.uiMgr.GetPanelByType(name)?.UpdateSoon();
  }

  RecvResApplyMapFriendMessage({ playerIdList }: ResApplyMapFriendMessage): void {
    const previousApplicants = this.applyList;
    this.applyList = new HashMap();
    // With applications switched off, those that are already shown can still be answered.
    const isOpen = !Mgr.plugset.GetSysSetInfo().banAddFriend;
    for (const id of playerIdList)
      if (isOpen || previousApplicants.ContainsKey(id.toString())) this.applyList.Put(id.toString(), id);
    this._UpdateApplications();
  }

  private _UpdateApplications(): void {
    for (const key of this.applyList.Keys())
      if (this.friendList.ContainsKey(key) || this.blackList.ContainsKey(key)) this.applyList.Remove(key);
    this.applicationsMark.Changed();
    Mgr.uiMgr.GetPanelByType('ApplyFriendPanelExt')?.UpdateSoon();
  }

  /** The player can apply again to players whom the server lists anew. */
  private _ForgetApplicationsTo(players: readonly RecFriendInfo[]): void {
    for (const { playerId } of players) this._appliedIds.delete(playerId.toString());
  }

  RecvResRecFriendListMessage({ recFriendInfos }: ResRecFriendListMessage): void {
    this._ForgetApplicationsTo(recFriendInfos);
    this._window?.addfriendPanel?.UpdataInfo(recFriendInfos);
  }

  RecvResSearchFriendResultMessage({ recFriendInfo }: ResSearchFriendResultMessage): void {
    this._ForgetApplicationsTo(recFriendInfo);
    this._window?.addfriendPanel?.UpdataSearchedPercenInfo(recFriendInfo);
  }

  // Requests

  SendReqFriendListInfoMessage(): void {
    Mgr.msgMgr.Send(new ReqFriendListInfoMessage());
  }

  /** Returns true if the application was sent. Otherwise a notice says why not. */
  SendReqApplyFriendMessage(playerId: Long): boolean {
    const refusal = IsLocalPlayer(playerId) ? '不能添加自己为好友' : this.IsFriend(playerId) ? '你们已经是好友了' : '';
    if (refusal) Mgr.tips.ShowNotice(refusal);
    else {
      this._appliedIds.add(playerId.toString());
      Mgr.msgMgr.Send(new ReqApplyFriendMessage({ playerId }));
      Mgr.tips.ShowNotice('好友申请发送成功');
    }
    return !refusal;
  }

  /** True from an application for friendship until the server lists that player again. */
  HasApplied(id: Long): boolean {
    return this._appliedIds.has(id.toString());
  }

  /** The type is one of `friendAnswers`. */
  SendReqAgreeRefuseApplyFriendMessage(playerId: Long, type: number): void {
    Mgr.msgMgr.Send(new ReqAgreeRefuseApplyFriendMessage({ playerId, type }));
    this.applyList.Remove(playerId.toString());
    this._UpdateApplications();
  }

  SendReqAddBlackMessage(playerId: Long, operationType: number): void {
    Mgr.msgMgr.Send(new ReqAddBlackMessage({ playerId, operationType }));
  }

  SendReqDeleteFriendMessage(playerId: Long): void {
    Mgr.msgMgr.Send(new ReqDeleteFriendMessage({ playerId }));
  }

  SendReqRecFriendInfoMessage(): void {
    Mgr.msgMgr.Send(new ReqRecFriendInfoMessage());
  }

  SendReqSearchFriendInfoMessage(playerName: string): void {
    Mgr.msgMgr.Send(new ReqSearchFriendInfoMessage({ playerName }));
  }

  SendReqApplyListInfoMessage(): void {
    Mgr.msgMgr.Send(new ReqApplyListInfoMessage());
  }

  // Opening windows

  /** Opens the friend window: the list of known players, or the page that recommends others. */
  OpenWindow(showsKnownPlayers = true): YoujianPanelExt {
    Mgr.chat.ShowHideChatPanel(false);
    const panel = Mgr.uiMgr.ShowPanelByType('YoujianPanelExt');
    panel.ChangePanel(showsKnownPlayers ? panel.FRIEND_PANEL : panel.ADD_FRIEND_PANEL);
    return panel;
  }

  /** Opens a menu for another player at this point, as soon as the server has sent the player's data. */
  ShowMenu(playerId: Long, place: Point): void {
    if (IsLocalPlayer(playerId)) return;
    this._menuPlace = { ...place };
    Mgr.player.SendReqPlayerBriefMessage([playerId], EnumBriefType.HEAD_MENUE);
  }

  get menuPlace(): Point {
    return this._menuPlace;
  }

  /** Opens the private chat with a player, who may be new to the local one. */
  OpenChat({ playerid, playerName, level, job }: PlayerBriefInfo): void {
    if (!this.FindPlayer(playerid)) {
      const stranger = new FriendRelationInfo({
        playerId: playerid,
        name: playerName,
        level,
        sex: job,
        state: 1,
        relationType: RECENT_LIST,
        addTime: new Long(0),
        lastChatTime: new Long(0),
      });
      this._newPartners.push(stranger);
      this.latelyList.Put(playerid.toString(), stranger);
    }
    this.OpenWindow().friendPanel!.SelectPlayer(playerid);
  }

  /** Removes partners of opened chats in which nothing was written. */
  RemoveEmptyChats(): void {
    for (const { playerId } of this._newPartners.splice(0))
      if (!Mgr.chat.TalkWith(playerId).lines.length) this.latelyList.Remove(playerId.toString());
  }

  /** Called when a private chat has a new line, or its old ones have arrived. `time` is in milliseconds. */
  OnChatChanged(id: Long, time?: number): void {
    const partner = this.latelyList.Get(id.toString());
    if (partner && time) partner.lastChatTime = new Long(time);
    this._window?.friendPanel?.UpdateSoon();
  }
}
