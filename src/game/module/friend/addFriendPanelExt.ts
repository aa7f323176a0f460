import type { MUIEdit } from '#engine/ui/base/edit';
import { TimerUtil } from '#engine/utils/timerUtil';
import { UIModel } from '#game/base/effect/uiModel';
import { Mgr } from '#game/main/mgr';
import { AddFriendPanel } from '#game/ui/friend';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { AddFriendList1Ext } from './addFriendList1Ext';
import { defaultFigureId } from './faceOf';
import type { RecFriendInfo } from './friendMessages';

const rowCount = 4;
const rowHeightPx = 100;
/** Seconds until the player can request other recommendations. */
const refreshSeconds = 5;

/** The page of recommended players, and the search for a player by name. */
export class AddFriendPanelExt extends AddFriendPanel {
  private _rows: AddFriendList1Ext[] = [];
  private _resultRow!: AddFriendList1Ext;
  /** Null until the server has sent recommendations. */
  private _recommendedPlayers: readonly RecFriendInfo[] | null = null;
  private _foundPlayer: RecFriendInfo | null = null;
  private _requestedName = '';
  /** The name to which the server has answered. Until then the page can't say that nobody has it. */
  private _searchedName = '';
  private _model: UIModel | null = null;

  override Init(): void {
    super.Init();
    this._rows = Array.from({ length: rowCount }, (_, i) => {
      const row = this._CreateRow();
      row.setPosition(0, this.imgList.height - (i + 1) * rowHeightPx);
      this.imgList.addChild(row);
      return row;
    });
    this._resultRow = this._CreateRow();
    this._resultRow.setPosition((this.imgXian.width - this._resultRow.width) / 2, 0);
    this.imgXian.addChild(this._resultRow);
    this.btn1.OnClick(() => this._RequestOtherPlayers());
    this.btnApply.OnClick(() => Mgr.uiMgr.ShowPanelByType('ApplyFriendPanelExt'));
    Mgr.friend.applicationsMark.ShowOnDot(this.imgCue);
    this.btnFace.OnClick(() => this._SearchPlayer());
    this.editCue.setDelegate(this);
    this.editCue.SetEnterKey('search');
    this.Update();
  }

  private _CreateRow(): AddFriendList1Ext {
    const row = new AddFriendList1Ext();
    row.LoadPanel();
    row.onApplied = () => this.Update();
    return row;
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.friend.SendReqRecFriendInfoMessage();
    this._model = new UIModel(defaultFigureId);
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
    this._requestedName = name;
    Mgr.friend.SendReqSearchFriendInfoMessage(name);
  }

  editBoxReturned(_box: MUIEdit): void {
    this._SearchPlayer();
  }

  UpdataInfo(infos: readonly RecFriendInfo[]): void {
    this._recommendedPlayers = infos;
    this.Update();
  }

  UpdataSearchedPercenInfo([foundPlayer]: readonly RecFriendInfo[]): void {
    this._foundPlayer = foundPlayer ?? null;
    this._searchedName = this._requestedName;
    this.Update();
  }

  override Update(): void {
    for (const [i, row] of this._rows.entries()) {
      const info = this._recommendedPlayers?.[i];
      row.visible = Boolean(info);
      if (info) row.UpdataInfo(info);
    }
    this.labNon.visible = this._recommendedPlayers?.length === 0;
    const { _resultRow: resultRow, _foundPlayer: result } = this;
    resultRow.visible = Boolean(result);
    if (result) resultRow.UpdataInfo(result);
    this.labCue.visible = !result;
    this.labCue.SetText(
      this._searchedName ? `江湖上没有叫“${this._searchedName}”的人。\n名字要一字不差。` : '请搜索您需要添加的好友！',
    );
  }
}
