import type { HashMap } from '#engine/common/hashMap';
import { EscapeMarkup } from '#engine/common/markup';
import type { Long } from '#engine/net/long';
import type { MUIEdit } from '#engine/ui/base/edit';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import { UIModel } from '#game/base/effect/uiModel';
import type { WindowFigure } from '#game/data/windowFigures';
import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType as channels } from '#game/module/chat/chatChannel';
import { ChatDraft, type SendLine } from '#game/module/chat/chatDraft';
import { type ChatLine, CreateGameLine, remarkType } from '#game/module/chat/chatLine';
import { ChatList } from '#game/module/chat/chatList';
import { FriendPanel } from '#game/ui/friend';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { TimeUtil } from '#game/utils/timeUtil';
import { defaultFigure, FaceNumberOf, FigureOf } from './faceOf';
import { FriendListExt } from './friendListExt';
import { type FriendRelationInfo, ReqFriendListInfoMessage } from './friendMessages';
import { EnumRelationType as relations } from './relations';

const { FRIEND_LIST, BLACK_LIST, RECENT_LIST } = relations;
/** After a pause of so many seconds the chat shows the time. */
const pauseSeconds = 120;

/** The minimum number of rows. Rows without a player show an empty place. */
const minRows = 6;

const getLists = (): Record<number, HashMap<FriendRelationInfo>> => ({
  [RECENT_LIST]: Mgr.friend.latelyList,
  [FRIEND_LIST]: Mgr.friend.friendList,
  [BLACK_LIST]: Mgr.friend.blackList,
});

/** How each list is sorted: recent partners by time, the others by who is online. */
const compareByList: Readonly<Record<number, (a: FriendRelationInfo, b: FriendRelationInfo) => number>> = {
  [RECENT_LIST]: (a, b) => b.lastChatTime.ToNumber() - a.lastChatTime.ToNumber(),
  [FRIEND_LIST]: (a, b) => b.state - a.state || b.level - a.level,
  [BLACK_LIST]: (a, b) => b.state - a.state || b.level - a.level,
};

const emptyListTexts: Readonly<Record<number, string>> = {
  [RECENT_LIST]: '还没有与谁说过话。\n相逢何必曾相识？',
  [FRIEND_LIST]: '江湖路远，\n且去结识几位侠客。',
  [BLACK_LIST]: '黑名单里没有人。',
};

/** Adds a line with the time after each pause. */
function AddTimeLines(lines: readonly ChatLine[]): ChatLine[] {
  let lastTime = 0;
  return lines.flatMap((line) => {
    const time = line.time ?? lastTime;
    const isNew = time - lastTime > pauseSeconds;
    lastTime = time;
    return isNew ? [TimeLineOf(line, time), line] : [line];
  });
}

const timeLines = new WeakMap<ChatLine, ChatLine>();

function TimeLineOf(line: ChatLine, time: number): ChatLine {
  const [day, timeOfDay] = TimeUtil.GetDateStr(time, 'MM-dd hh:mm').split(' ');
  const isToday = TimeUtil.GetDateStr(Mgr.login.GetServerTime() / 1000, 'MM-dd') === day;
  const timeText = `${isToday ? '今日' : day} ${timeOfDay}`;
  // After midnight the words change from "today" to a date.
  const cachedLine = timeLines.get(line);
  if (cachedLine?.j_content === timeText) return cachedLine;
  const timeLine = CreateGameLine(remarkType, timeText);
  timeLines.set(line, timeLine);
  return timeLine;
}

/** The friend page: the lists of players, and the private chat with the chosen one. */
export class FriendPanelExt extends FriendPanel implements TableSource {
  private _type: number = RECENT_LIST;
  private _players: FriendRelationInfo[] = [];
  private _partnerId: Long | null = null;
  private _table!: MUITableView;
  private _chatList!: ChatList;
  private _shownLines: ChatLine[] | null = null;
  private _draft!: ChatDraft;
  private _model: UIModel | null = null;

  override Init(): void {
    super.Init();
    this._table = new MUITableView(this.imgList.width, this.imgList.height, this);
    this.imgList.addChild(this._table);
    this._chatList = new ChatList(this.imgXian.width, this.imgXian.height, true);
    this.imgXian.addChild(this._chatList);
    this._draft = new ChatDraft(this.editCue);
    this.editCue.setPlaceHolder('请输入聊天内容');
    this.editCue.setDelegate(this);
    this.editCue.SetEnterKey('send');
    this.btnHuSong.OnClick(() => (this._partnerId ? this.SendChatInfo() : Mgr.friend.OpenWindow(false)));
    this.btnVoice.OnTouchPhase((_, phase) => Mgr.chat.RecordSpeech(channels.PRIVATE, phase));
    this.btnFace.OnClick(() => {
      const panel = Mgr.uiMgr.ShowPanelByType('FacePanelExt', PanelLayer.TOP);
      panel.ShowFacePanel(this.btnFace.toWorld(0, this.btnFace.height), this._draft);
    });
    for (const [type, tab] of this._tabs) tab.OnClick(() => this._ShowList(type));
  }

  private get _tabs() {
    return [
      [RECENT_LIST, this.sbtn1, this.labNum],
      [FRIEND_LIST, this.sbtn11, this.labNum1],
      [BLACK_LIST, this.sbtn111, this.labNum11],
    ] as const;
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnHuSong);
    Mgr.friend.SendReqFriendListInfoMessage();
    Mgr.friend.SendReqApplyListInfoMessage();
    if (this._type === BLACK_LIST) this._type = RECENT_LIST;
    // Without recent partners it opens with the friends.
    if (Mgr.friend.latelyList.IsEmpty() && !Mgr.friend.friendList.IsEmpty()) this._type = FRIEND_LIST;
    const [unreadPartner] = [Mgr.friend.latelyList, Mgr.friend.friendList]
      .flatMap((list) => list.Values())
      .filter(({ playerId }) => Mgr.chat.TalkWith(playerId).unreadCount)
      .sort(compareByList[RECENT_LIST]);
    if (unreadPartner) this._ChoosePartner(unreadPartner.playerId);
    this._shownLines = null;
    // What opens the window may choose a partner next. Only a chat that is then shown counts as read.
    this.UpdateSoon();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnHuSong);
    Mgr.chat.SetOpenTalk(null);
    // Until the server has sent the lists, nobody is in them.
    if (!Mgr.msgMgr.requests.GetUnanswered(ReqFriendListInfoMessage).length) Mgr.chat.DismissUnlisted();
    this._ShowFigure(null);
  }

  private _ShowList(type: number): void {
    this._type = type;
    this._partnerId = null;
    this._table.ScrollToTop();
    this.Update();
  }

  /** Opens the private chat with a player. */
  SelectPlayer(id: Long): void {
    this._ChoosePartner(id);
    this.Update();
  }

  /** Chooses a player in the first list that has this player. */
  private _ChoosePartner(id: Long): void {
    const key = id.toString();
    this._type = [RECENT_LIST, FRIEND_LIST, BLACK_LIST].find((type) => getLists()[type].ContainsKey(key)) ?? this._type;
    this._partnerId = id;
  }

  override Update(): void {
    for (const [type, tab, count] of this._tabs) {
      const players = getLists()[type].Values();
      tab.SetButtonState(type === this._type ? 'check' : 'uncheck');
      count.SetText(`${players.filter(({ state }) => state).length}/${players.length}`);
    }
    this._players = getLists()[this._type].Values().sort(compareByList[this._type]);
    const partner =
      this._players.find(({ playerId }) => playerId.Equal(this._partnerId)) ??
      this._FindFormerFriend() ??
      this._players[0] ??
      null;
    this._partnerId = partner?.playerId ?? null;
    this._ShowChat(partner);
    this._table.ReloadData();
  }

  /** Returns the chosen partner if the friendship has just ended: the chat stays open. */
  private _FindFormerFriend(): FriendRelationInfo | null {
    const { _partnerId: id, _type: type } = this;
    return id && type === FRIEND_LIST && !Mgr.friend.IsBlocked(id) ? Mgr.friend.FindPlayer(id) : null;
  }

  private _ShowChat(partner: FriendRelationInfo | null): void {
    const isOpen = partner !== null && !Mgr.friend.IsBlocked(partner.playerId);
    Mgr.chat.SetOpenTalk(partner?.playerId ?? null);
    this._draft.SetPartner(partner?.playerId.toString() ?? '');
    this.imgKuang.visible = isOpen;
    this.btnHuSong.visible = isOpen || !partner;
    this.btnHuSong.SetTitleText(partner ? '发送' : '去结识');
    this.labFriend.visible = partner !== null;
    if (partner) {
      const isFriendOrBlocked = Mgr.friend.IsFriend(partner.playerId) || Mgr.friend.IsBlocked(partner.playerId);
      this.labFriend.SetHtmlText(
        `与<font color="#b5382a">${EscapeMarkup(partner.name)}</font>对话${isFriendOrBlocked ? '' : '(陌生人)'}`,
      );
    }
    const talk = partner && Mgr.chat.TalkWith(partner.playerId);
    const lines = AddTimeLines(talk?.lines ?? []);
    const isSameTalk = talk !== null && talk.lines === this._shownLines;
    this._shownLines = talk?.lines ?? null;
    if (isSameTalk) this._chatList.UpdateLines(lines);
    else this._chatList.ShowLines(lines);
    this.labCue.visible = !lines.length;
    this.labCue.SetText(partner ? (isOpen ? '说点什么吧。' : '不与黑名单中的人说话。') : emptyListTexts[this._type]);
    this._ShowFigure(partner ? FigureOf(FaceNumberOf(partner.playerId, partner.sex)) : defaultFigure);
  }

  private _ShowFigure(figure: WindowFigure | null): void {
    if (this._model?._bodyId === figure) return;
    this._model?.Dispose();
    this._model = null;
    if (!figure) return;
    this._model = new UIModel(figure);
    this._model.setPosition(206, 0);
    this._model.scale = 1;
    this.imgModel.addChild(this._model);
  }

  /** Sends the text, such as one that a phone has recognised, or that of the field. */
  SendChatInfo(text?: string): void {
    if (!this._partnerId) Mgr.tips.ShowNotice('请选择聊天好友');
    else if (Mgr.friend.IsBlocked(this._partnerId)) Mgr.tips.ShowNotice('不能与黑名单玩家聊天');
    else this._draft.SendText(this._SendLineTo(this._partnerId), text);
  }

  private _SendLineTo(partnerId: Long | null): SendLine {
    // A new partner is forgotten if the window closes before anything is sent.
    const partner = partnerId && Mgr.friend.FindPlayer(partnerId);
    return (text, extra) => {
      extra.targetPlayerName = partner?.name ?? null;
      Mgr.chat.ReqChatRequestMessage(channels.PRIVATE, text, extra);
    };
  }

  /** Called at the return key: sends the text and keeps the field open. */
  editBoxReturned(box: MUIEdit): void {
    this.SendChatInfo();
    box.Open();
  }

  numberOfCellsInTableView = (): number =>
    this._type === BLACK_LIST ? this._players.length : Math.max(minRows, this._players.length);
  tableCellSizeForIndex = () => ({ width: this.imgList.width, height: 96 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(FriendListExt);
    const info: FriendRelationInfo | undefined = this._players[index];
    cell.row.SetInfomation(info, Boolean(info?.playerId.Equal(this._partnerId)));
    return cell;
  }

  tableCellTouched(_table: MUITableView, { index }: TableCell): void {
    const info: FriendRelationInfo | undefined = this._players[index];
    if (!info) return void Mgr.friend.OpenWindow(false);
    this._partnerId = info.playerId;
    this.Update();
  }
}
