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

/** How many answers are sent at once, and the milliseconds until the next ones: the server may drop more. */
const answersAtOnce = 10;
const answerIntervalMs = 2000;

/** The dialog with all applications for friendship. */
export class ApplyFriendPanelExt extends ApplyFriendPanel implements TableSource {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _applicants: readonly PlayerBriefInfo[] = [];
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
    this._applicants = [];
    this.Update();
    Mgr.friend.SendReqApplyListInfoMessage();
  }

  /** Removes answered players, and requests the data of new ones only. */
  override Update(): void {
    const { applyList } = Mgr.friend;
    const knownApplicants = this._applicants.filter(({ playerid }) => applyList.ContainsKey(playerid.toString()));
    this._Show(knownApplicants);
    if (knownApplicants.length < applyList.Size())
      Mgr.player.SendReqPlayerBriefMessage(applyList.Values(), EnumBriefType.FRIEND_APPLY);
  }

  UpdateApplyList({ playerBriefs }: ResPlayerBriefMessage): void {
    this._Show(playerBriefs.filter(({ playerid }) => Mgr.friend.applyList.ContainsKey(playerid.toString())));
  }

  private _Show(applicants: readonly PlayerBriefInfo[]): void {
    this._applicants = applicants;
    this._table.ReloadData();
    this.labCue.visible = Mgr.friend.applyList.IsEmpty();
    for (const button of [this.btnYes, this.btnNo]) button.SetEnabled(applicants.length > 0);
  }

  private _AnswerAll(type: number): void {
    const ids = this._applicants.map(({ playerid }) => playerid);
    const AnswerNext = () => {
      // Leaves out players who have been answered meanwhile.
      const waitingIds = ids.splice(0, answersAtOnce).filter((id) => Mgr.friend.applyList.ContainsKey(id.toString()));
      for (const id of waitingIds) Mgr.friend.SendReqAgreeRefuseApplyFriendMessage(id, type);
      if (ids.length) TimerUtil.SetTimeout(this, AnswerNext, answerIntervalMs);
    };
    AnswerNext();
  }

  numberOfCellsInTableView = (): number => this._applicants.length;
  tableCellSizeForIndex = () => ({ width: this.imgBg.width, height: 92 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(ApplyFriendListExt);
    cell.row.UpdataInfo(this._applicants[index]);
    return cell;
  }
}
