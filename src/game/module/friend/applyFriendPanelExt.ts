import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { EnumBriefType } from '#game/module/player/playerBriefs';
import type { ResPlayerBriefMessage } from '#game/module/player/playerMessages';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { ApplyFriendPanel } from '#game/ui/friend';
import { ApplyFriendListExt } from './applyFriendListExt';
import { friendAnswers } from './relations';

/** The server hears so many answers at once, and the next after a while. */
const atOnce = 10;
const pause = 1100;

/** Who would like to be one's friend. */
export class ApplyFriendPanelExt extends ApplyFriendPanel implements TableSource {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _people: readonly PlayerBriefInfo[] = [];
  private _table!: MUITableView;

  override Init(): void {
    super.Init();
    this._table = new MUITableView(this.imgBg.width, this.imgBg.height, this);
    this.imgBg.addChild(this._table);
    this.btnYes.OnClick(() => this._AnswerAll(friendAnswers.agree));
    this.btnNo.OnClick(() => this._AnswerAll(friendAnswers.refuse));
  }

  override OnShow(): void {
    super.OnShow();
    this._people = [];
    this.Update();
  }

  /** Who has his answer goes; the server is asked only when somebody is new: a whole crowd may be answered at once. */
  override Update(): void {
    const { applyList } = Mgr.friend;
    const known = this._people.filter(({ playerid }) => applyList.ContainsKey(playerid.toString()));
    // The last one has his answer: there is nothing more to do here.
    if (this._people.length && applyList.IsEmpty()) Mgr.uiMgr.HidePanel(this);
    this._Show(known);
    if (known.length < applyList.Size())
      Mgr.player.SendReqPlayerBriefMessage(applyList.Values(), EnumBriefType.FRIEND_APPLY);
  }

  UpdateApplyList({ playerBriefs }: ResPlayerBriefMessage): void {
    this._Show(playerBriefs.filter(({ playerid }) => Mgr.friend.applyList.ContainsKey(playerid.toString())));
  }

  private _Show(people: readonly PlayerBriefInfo[]): void {
    this._people = people;
    this._table.ReloadData();
    this.labCue.visible = Mgr.friend.applyList.IsEmpty();
    for (const button of [this.btnYes, this.btnNo]) button.SetEnabled(people.length > 0);
  }

  private _AnswerAll(type: number): void {
    const ids = this._people.map(({ playerid }) => playerid);
    const Next = () => {
      // Whoever has been answered meanwhile isn't asked again.
      const waiting = ids.splice(0, atOnce).filter((id) => Mgr.friend.applyList.ContainsKey(id.toString()));
      for (const id of waiting) Mgr.friend.SendReqAgreeRefuseApplyFriendMessage(id, type);
      if (ids.length) TimerUtil.SetTimeout(this, Next, pause);
    };
    Next();
  }

  numberOfCellsInTableView = (): number => this._people.length;
  tableCellSizeForIndex = () => ({ width: this.imgBg.width, height: 92 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(ApplyFriendListExt);
    cell.row.UpdataInfo(this._people[index]);
    return cell;
  }
}
