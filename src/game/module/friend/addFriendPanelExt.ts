import type { MUIEdit } from '#engine/ui/base/edit';
import { TimerUtil } from '#engine/utils/timerUtil';
import { UIModel } from '#game/base/effect/uiModel';
import { Mgr } from '#game/main/mgr';
import { AddFriendPanel } from '#game/ui/friend';
import { Warmth } from '#game/utils/warmth';
import { AddFriendList1Ext } from './addFriendList1Ext';
import { wanderer } from './faceOf';
import type { RecFriendInfo } from './friendMessages';

const most = 4;
const rowHeight = 100;
/** In seconds, between two looks around. */
const pause = 5;

/** People whom one may not know yet, and the search for somebody. */
export class AddFriendPanelExt extends AddFriendPanel {
  private _rows: AddFriendList1Ext[] = [];
  private _found!: AddFriendList1Ext;
  /** Nobody knows yet who is about until the server has told. */
  private _shown: readonly RecFriendInfo[] | null = null;
  private _result: RecFriendInfo | null = null;
  private _sought = '';
  private _model: UIModel | null = null;

  override Init(): void {
    super.Init();
    this._rows = Array.from({ length: most }, (_, i) => {
      const row = this._Row();
      row.setPosition(0, this.imgList.height - (i + 1) * rowHeight);
      this.imgList.addChild(row);
      return row;
    });
    this._found = this._Row();
    this._found.setPosition((this.imgXian.width - this._found.width) / 2, 0);
    this.imgXian.addChild(this._found);
    this.btn1.OnClick(() => this._Refresh());
    this.btnApply.OnClick(() => Mgr.uiMgr.ShowPanelByType('ApplyFriendPanelExt'));
    Mgr.friend.asked.Show(this.imgCue);
    this.btnFace.OnClick(() => this._Search());
    this.editCue.setDelegate(this);
    this.Update();
  }

  private _Row(): AddFriendList1Ext {
    const row = new AddFriendList1Ext();
    row.LoadPanel();
    row.onAsked = () => this.Update();
    return row;
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.friend.SendReqRecFriendInfoMessage();
    this._model = new UIModel(wanderer);
    this._model.setPosition(206, 0);
    this._model.scale = 1;
    this.imgModel.addChild(this._model);
    Warmth.Light(this.btnFace);
  }

  override OnHide(): void {
    super.OnHide();
    Warmth.Quench(this.btnFace);
    this._model?.Dispose();
    this._model = null;
  }

  private _Refresh(): void {
    Mgr.friend.SendReqRecFriendInfoMessage();
    this.btn1.SetEnabled(false);
    let left = pause;
    const Count = () => {
      this.btn1.SetTitleText(left ? `换一批(${left})` : '换一批');
      if (!left) this.btn1.SetEnabled(true);
      return left-- === 0;
    };
    Count();
    TimerUtil.TimeUpdate(Count, this, 1);
  }

  private _Search(): void {
    const name = this.editCue.GetText().trim();
    if (!name) {
      Mgr.tips.ShowNotice('搜索玩家名字不能为空');
      return;
    }
    this._sought = name;
    Mgr.friend.SendReqSearchFriendInfoMessage(name);
  }

  editBoxReturned(_box: MUIEdit): void {
    this._Search();
  }

  UpdataInfo(infos: readonly RecFriendInfo[]): void {
    this._shown = infos;
    this.Update();
  }

  UpdataSearchedPercenInfo([found]: readonly RecFriendInfo[]): void {
    this._result = found ?? null;
    this.Update();
  }

  override Update(): void {
    for (const [i, row] of this._rows.entries()) {
      const info = this._shown?.[i];
      row.visible = Boolean(info);
      if (info) row.UpdataInfo(info);
    }
    this.labNon.visible = this._shown?.length === 0;
    const { _found: found, _result: result } = this;
    found.visible = Boolean(result);
    if (result) found.UpdataInfo(result);
    this.labCue.visible = !result;
    this.labCue.SetText(
      this._sought ? `江湖上没有叫“${this._sought}”的人。\n名字要一字不差。` : '请搜索您需要添加的好友！',
    );
  }
}
