import { HashMap } from '#engine/common/hashMap';
import { Long } from '#engine/net/long';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { YoujianPanelExt } from '#game/module/mail/youjianPanelExt';
import { EnumBriefType } from '#game/module/player/playerBriefs';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { Mark } from '#game/utils/mark';
import type { Point } from '#platform/point';
import {
  FriendRelationInfo,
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

/** In milliseconds. */
const askedAnew = 60_000;
const { FRIEND_LIST, BLACK_LIST, RECENT_LIST } = relations;

type People = HashMap<FriendRelationInfo>;

function MapOf(people: readonly FriendRelationInfo[]): People {
  const map: People = new HashMap();
  for (const one of people) if (!IsOwn(one.playerId)) map.Put(one.playerId.toString(), one);
  return map;
}

const IsOwn = (id: Long) => id.Equal(Mgr.player.mainPlayer.sid);

/** Whom the player knows: his friends, those whom he doesn't want to hear, and who would like to be his friend. */
export class FriendModMgr {
  friendList: People = new HashMap();
  blackList: People = new HashMap();
  latelyList: People = new HashMap();
  applyList = new HashMap<Long>();
  /** When he has asked whom. */
  private readonly _applied = new Map<string, number>();
  /** Those whom he wants to speak to for the first time. */
  private _strangers: FriendRelationInfo[] = [];
  private _menuPlace: Point = { x: 0, y: 0 };
  readonly asked = new Mark(() => this.applyList.Size());
  readonly mark = new Mark(() => this.asked.count + Mgr.chat.unreadMark.count);

  Entered(): void {
    this.SendReqFriendListInfoMessage();
  }

  Reset(): void {
    this.friendList = new HashMap();
    this.blackList = new HashMap();
    this.latelyList = new HashMap();
    this.applyList = new HashMap();
    this._applied.clear();
    this._strangers = [];
  }

  private get _window() {
    return Mgr.uiMgr.GetPanelByType('YoujianPanelExt');
  }

  GetFriendList(): People {
    return this.friendList;
  }

  GetBlackList(): People {
    return this.blackList;
  }

  /** By his name as well: who has been renamed stays who he is. */
  JugementIsBlacklistPlayer(id: Long, name: string | null): boolean {
    if (this.blackList.IsEmpty()) return false;
    return this.blackList.ContainsKey(id.toString()) || this.blackList.Values().some((one) => one.name === name);
  }

  Find(id: Long): FriendRelationInfo | null {
    const key = id.toString();
    return this.friendList.Get(key) ?? this.latelyList.Get(key) ?? this.blackList.Get(key);
  }

  IsFriend(id: Long): boolean {
    return this.friendList.ContainsKey(id.toString());
  }

  IsBlocked(id: Long): boolean {
    return this.blackList.ContainsKey(id.toString());
  }

  // What the server tells

  RecvResFriendListInfoMessage({ friendList, blackList, latelyList }: ResFriendListInfoMessage): void {
    this.friendList = MapOf(friendList);
    this.blackList = MapOf(blackList);
    this.latelyList = MapOf(latelyList);
    for (const stranger of this._strangers) {
      const key = stranger.playerId.toString();
      if (!this.latelyList.ContainsKey(key)) this.latelyList.Put(key, stranger);
    }
    for (const key of this.blackList.Keys()) this.latelyList.Remove(key);
    this._window?.friendPanel?.UpdateSoon();
    Mgr.uiMgr.GetPanelByType('TeamYaoqingPanelExt')?.UpdateSoon();
    if (Mgr.uiMgr.IsPanelShowByName('YaoqingMainExt'))
      Mgr.uiMgr.GetPanelByType('YaoqingMainExt')?.GetInvisiteFriendList();
  }

  RecvResOperationFriendResultMessage(message: ResOperationFriendResultMessage): void {
    const { friendRelationInfo: info, operationType, result, relationType } = message;
    const isAdded = operationType === relations.OPERATION_ADD;
    const key = info.playerId.toString();
    if (result !== relations.OPERATION_RESULT_SUCCESS) {
      this._applied.delete(key);
      this._Asked();
      this._ShowBonds();
      return;
    }
    const list = { [FRIEND_LIST]: this.friendList, [BLACK_LIST]: this.blackList, [RECENT_LIST]: this.latelyList }[
      relationType
    ];
    if (isAdded) list?.Put(key, info);
    else {
      list?.Remove(key);
      this._applied.delete(key);
    }
    if (relationType === FRIEND_LIST) {
      this.blackList.Remove(key);
      if (isAdded) Mgr.chat.AddRemark(info.playerId, `你已添加${info.name}为好友，现在可以聊天`);
    }
    if (relationType === BLACK_LIST) this._Block(info.playerId, isAdded);
    this._Asked();
    this._ShowBonds();
  }

  /** Nobody is led to talk with him any more, not by a red dot either; who is forgiven stands where he stood. */
  private _Block(id: Long, isBlocked: boolean): void {
    if (!isBlocked) {
      this.SendReqFriendListInfoMessage();
      return;
    }
    for (const list of [this.friendList, this.latelyList]) list.Remove(id.toString());
    Mgr.chat.DismissUnread(id);
  }

  /** Whoever is looked at may be a friend by now, or none any more. */
  private _ShowBonds(): void {
    for (const page of [this._window?.friendPanel, this._window?.addfriendPanel]) page?.UpdateSoon();
    for (const name of ['OtherRolePanelExt', 'TeamMemberInfoPanelExt'] as const)
      Mgr.uiMgr.GetPanelByType(name)?.UpdateSoon();
  }

  RecvResApplyMapFriendMessage({ playerIdList }: ResApplyMapFriendMessage): void {
    const known = this.applyList;
    this.applyList = new HashMap();
    // Who wants no more requests still answers those that he sees.
    const isOpen = !Mgr.plugset.GetSysSetInfo().banAddFriend;
    for (const id of playerIdList)
      if (isOpen || known.ContainsKey(id.toString())) this.applyList.Put(id.toString(), id);
    this._Asked();
  }

  private _Asked(): void {
    for (const key of this.applyList.Keys())
      if (this.friendList.ContainsKey(key) || this.blackList.ContainsKey(key)) this.applyList.Remove(key);
    this.asked.Changed();
    Mgr.uiMgr.GetPanelByType('ApplyFriendPanelExt')?.UpdateSoon();
  }

  RecvResRecFriendListMessage({ recFriendInfos }: ResRecFriendListMessage): void {
    this._window?.addfriendPanel?.UpdataInfo(recFriendInfos);
  }

  RecvResSearchFriendResultMessage({ recFriendInfo }: ResSearchFriendResultMessage): void {
    this._window?.addfriendPanel?.UpdataSearchedPercenInfo(recFriendInfo);
  }

  // What the player asks for

  SendReqFriendListInfoMessage(): void {
    Mgr.msgMgr.Send(new ReqFriendListInfoMessage());
  }

  /** Whether the question has been sent; else the player reads why not. */
  SendReqApplyFriendMessage(playerId: Long): boolean {
    const refusal = IsOwn(playerId) ? '不能添加自己为好友' : this.IsFriend(playerId) ? '你们已经是好友了' : '';
    if (refusal) Mgr.tips.ShowNotice(refusal);
    else {
      this._applied.set(playerId.toString(), TimerUtil.GetTimer());
      Mgr.msgMgr.Send(new ReqApplyFriendMessage({ playerId }));
      Mgr.tips.ShowNotice('好友申请发送成功');
    }
    return !refusal;
  }

  /** Who doesn't answer, or no more, can be asked again after a while. */
  HasApplied(id: Long): boolean {
    return TimerUtil.GetTimer() - (this._applied.get(id.toString()) ?? Number.NEGATIVE_INFINITY) < askedAnew;
  }

  /** The answer is one of `friendAnswers`. */
  SendReqAgreeRefuseApplyFriendMessage(playerId: Long, type: number): void {
    Mgr.msgMgr.Send(new ReqAgreeRefuseApplyFriendMessage({ playerId, type }));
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

  // Ways to somebody

  /** The window of friends: those whom he knows, or whom he could get to know. */
  Open(isKnown = !(this.friendList.IsEmpty() && this.latelyList.IsEmpty())): YoujianPanelExt {
    Mgr.chat.ShowHideChatPanel(false);
    const panel = Mgr.uiMgr.ShowPanelByType('YoujianPanelExt');
    panel.ChangePanel(isKnown ? panel.FRIEND_PANEL : panel.ADD_FRIEND_PANEL);
    return panel;
  }

  /** What can be done with somebody, beside the finger; it opens as soon as the server has told who he is. */
  ShowMenu(playerId: Long, place: Point): void {
    if (IsOwn(playerId)) return;
    this._menuPlace = { ...place };
    Mgr.player.SendReqPlayerBriefMessage([playerId], EnumBriefType.HEAD_MENUE);
  }

  get menuPlace(): Point {
    return this._menuPlace;
  }

  /** Opens the talk with somebody, whom the player may not know yet. */
  TalkTo({ playerid, playerName, level, job }: PlayerBriefInfo): void {
    if (!this.Find(playerid)) {
      const stranger = new FriendRelationInfo({
        playerId: playerid,
        name: playerName,
        level,
        icon: job,
        state: 1,
        relationType: RECENT_LIST,
        addTime: new Long(0),
        lastChatTime: new Long(0),
      });
      this._strangers.push(stranger);
      this.latelyList.Put(playerid.toString(), stranger);
    }
    this.Open(true).friendPanel!.Select(playerid);
  }

  /** To whom nothing has been said is a stranger again. */
  Part(): void {
    for (const { playerId } of this._strangers.splice(0))
      if (!Mgr.chat.TalkWith(playerId).lines.length) this.latelyList.Remove(playerId.toString());
  }

  /** Something has been said in the talk with somebody, or is known of it again; when, in milliseconds. */
  Spoken(id: Long, time?: number): void {
    const partner = this.latelyList.Get(id.toString());
    if (partner && time) partner.lastChatTime = new Long(time);
    this._window?.friendPanel?.UpdateSoon();
  }
}
