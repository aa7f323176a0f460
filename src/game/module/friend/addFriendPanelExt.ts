/*
 * Shows recommended players in one list and the results of a name search in another. Requests go
 * out through the friend manager, and the answers come back through UpdataInfo and
 * UpdataSearchedPercenInfo, which store them and call Update. Update redraws both lists and their
 * hints from the stored fields alone, so it can run at any time after Init has created the results
 * list.
 */
import type { MUIEdit } from '#engine/ui/base/edit';
import { ScrollView } from '#engine/ui/base/scrollView';
import type { Widget } from '#engine/ui/base/widget';
import { TimerUtil } from '#engine/utils/timerUtil';
import { UIModel } from '#game/base/effect/uiModel';
import { Mgr } from '#game/main/mgr';
import { AddFriendPanel } from '#game/ui/friend';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ShowRows } from '#game/utils/parts';
import { AddFriendList1Ext } from './addFriendList1Ext';
import { defaultFigure } from './faceOf';
import type { RecFriendInfo } from './friendMessages';

const maxRecommended = 4;
const rowGapPx = 4;
/** Seconds until the player can request other recommendations. */
const refreshSeconds = 5;

/** The page of recommended players, and the search for a player by name. */
export class AddFriendPanelExt extends AddFriendPanel {
  private _results!: ScrollView;
  /** Null until the server has sent recommendations. */
  private _recommendedPlayers: readonly RecFriendInfo[] | null = null;
  private _foundPlayers: readonly RecFriendInfo[] = [];
  private _requestedName = '';
  /** The name to which the server has answered. Until then the page can't say that nobody has it. */
  private _searchedName = '';
  private _model: UIModel | null = null;

  override Init(): void {
    super.Init();
    this._results = new ScrollView(this.imgXian.width, this.imgXian.height);
    this.imgXian.addChild(this._results);
    this.btn1.OnClick(() => this._RequestOtherPlayers());
    this.btnApply.OnClick(() => Mgr.uiMgr.ShowPanelByType('ApplyFriendPanelExt'));
    Mgr.friend.applicationsMark.ShowOnDot(this.imgCue);
    this.btnFace.OnClick(() => this._SearchPlayer());
    this.editCue.setPlaceHolder('请输入玩家名字');
    this.editCue.setDelegate(this);
    this.editCue.SetEnterKey('search');
    this.Update();
  }

  override OnShow(): void {
    super.OnShow();
    // The last search is cleared, but earlier recommendations stay visible until the new ones
    // arrive.
    this._foundPlayers = [];
    this._searchedName = '';
    this.Update();
    Mgr.friend.SendReqRecFriendInfoMessage();
    // Created on each showing and disposed of in OnHide, so the two must stay paired.
    this._model = new UIModel(defaultFigure);
    this._model.setPosition(206, 0);
    this._model.scale = 1;
    this.imgModel.addChild(this._model);
    MainButtonLight.ShowLight(this.btnFace);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnFace);
    this._model?.Dispose();
    this._model = null;
  }

  private _RequestOtherPlayers(): void {
    Mgr.friend.SendReqRecFriendInfoMessage();
    this.btn1.SetEnabled(false);
    let secondsLeft = refreshSeconds;
    // Shows 5 at once through the direct call, then 4 down to 0 by the timer. The run at 0 enables
    // the button and returns true; the countdown has to end there, as a further run would show -1.
    const CountDown = () => {
      this.btn1.SetTitleText(secondsLeft ? `换一批(${secondsLeft})` : '换一批');
      if (!secondsLeft) this.btn1.SetEnabled(true);
      return secondsLeft-- === 0;
    };
    CountDown();
    TimerUtil.TimeUpdate(CountDown, this, 1);
  }

  private _SearchPlayer(): void {
    const name = this.editCue.GetText().trim();
    if (!name) {
      Mgr.tips.ShowNotice('搜索玩家名字不能为空');
      return;
    }
    // Kept because the answer brings only players, not the name that was searched.
    this._requestedName = name;
    Mgr.friend.SendReqSearchFriendInfoMessage(name);
  }

  editBoxReturned(_box: MUIEdit): void {
    this._SearchPlayer();
  }

  UpdataInfo(infos: readonly RecFriendInfo[]): void {
    // The player is removed before Update cuts the list to four, so he doesn't use up a row.
    this._recommendedPlayers = infos.filter(({ playerId }) => !playerId.Equal(Mgr.player.mainPlayer.sid));
    this.Update();
  }

  UpdataSearchedPercenInfo(infos: readonly RecFriendInfo[]): void {
    this._foundPlayers = infos;
    // Must be set before Update, which puts this name in the hint when nobody was found.
    this._searchedName = this._requestedName;
    this.Update();
  }

  override Update(): void {
    this._ShowPlayers(this.imgList, this._recommendedPlayers?.slice(0, maxRecommended) ?? []);
    // While the list is null, the comparison is false, so the hint appears only after an answer
    // without other players.
    this.labNon.visible = this._recommendedPlayers?.length === 0;
    this._ShowPlayers(this._results, this._foundPlayers);
    this.labCue.visible = !this._foundPlayers.length;
    this.labCue.SetText(
      this._searchedName ? `江湖上没有叫“${this._searchedName}”的人。\n名字要一字不差。` : '请搜索您需要添加的好友！',
    );
  }

  private _ShowPlayers(list: Widget, infos: readonly RecFriendInfo[]): void {
    const ShowPlayer = (row: AddFriendList1Ext, info: RecFriendInfo) => {
      // An application redraws both lists, since a found player may be recommended too.
      row.onApplied = () => this.Update();
      row.UpdataInfo(info);
    };
    ShowRows(list, AddFriendList1Ext, infos, ShowPlayer, 1, rowGapPx);
  }
}
