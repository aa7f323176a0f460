import { EscapeMarkup } from '#engine/common/markup';
import type { MUIButton } from '#engine/ui/base/button';
import { Mgr } from '#game/main/mgr';
import { EnumBriefType } from '#game/module/player/playerBriefs';
import type { ResPlayerBriefMessage } from '#game/module/player/playerMessages';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { MenuPanel } from '#game/ui/friend';
import { MakePopup } from './popUp';
import { EnumRelationType as relations } from './relations';

const gapPx = 24;

/** The menu beside another player's portrait. */
export class MenuPanelExt extends MenuPanel {
  private _brief!: PlayerBriefInfo;
  private _buttonOffsetsPx: number[] = [];

  override Init(): void {
    super.Init();
    const buttons = [this.btnLook, this.btnChat, this.btnAdd, this.btnBlack];
    this._buttonOffsetsPx = buttons.map(({ y }) => this.height - y);
    MakePopup(this);
    this._OnClickClose(this.btnLook, ({ playerid }) =>
      Mgr.player.SendReqPlayerBriefMessage([playerid], EnumBriefType.PAIHANB),
    );
    this._OnClickClose(this.btnChat, (brief) => Mgr.friend.OpenChat(brief));
    this._OnClickClose(this.btnAdd, (brief) => this._AddOrDelete(brief));
    this._OnClickClose(this.btnBlack, (brief) => this._ToggleBlocked(brief));
  }

  private _OnClickClose(button: MUIButton, HandleClick: (brief: PlayerBriefInfo) => void): void {
    button.OnClick(() => {
      this.closeHandler?.();
      HandleClick(this._brief);
    });
  }

  private _AddOrDelete({ playerid, playerName }: PlayerBriefInfo): void {
    const { friend, tips } = Mgr;
    if (friend.IsFriend(playerid))
      tips.AskPlayer(`确定与${EscapeMarkup(playerName)}解除好友关系吗？`, () =>
        friend.SendReqDeleteFriendMessage(playerid),
      );
    else friend.SendReqApplyFriendMessage(playerid);
  }

  private _ToggleBlocked({ playerid, playerName }: PlayerBriefInfo): void {
    const { friend, tips } = Mgr;
    const { OPERATION_ADD, OPERATION_DELETE } = relations;
    if (friend.IsBlocked(playerid)) friend.SendReqAddBlackMessage(playerid, OPERATION_DELETE);
    else {
      const friendshipText = friend.IsFriend(playerid) ? '好友关系随之解除，' : '';
      tips.AskPlayer(`将${EscapeMarkup(playerName)}加入黑名单后，${friendshipText}不再收到他的任何消息。`, () =>
        friend.SendReqAddBlackMessage(playerid, OPERATION_ADD),
      );
    }
  }

  UpdateInformation({ playerBriefs: [brief] }: ResPlayerBriefMessage): void {
    this._brief = brief;
    const isBlocked = Mgr.friend.IsBlocked(brief.playerid);
    const isFriend = Mgr.friend.IsFriend(brief.playerid);
    this.labName.SetText(EscapeMarkup(brief.playerName));
    this.labLevel.SetText(`等级：${brief.level}`);
    this.btnAdd.SetTitleText(isFriend ? '删除好友' : '加为好友');
    this.btnBlack.SetTitleText(isBlocked ? '移除黑名单' : '加入黑名单');
    this.btnChat.visible = !isBlocked;
    this.btnAdd.visible = isBlocked || !isFriend;
    this._ArrangeButtons();
  }

  /** Arranges the visible buttons, and keeps the menu inside the window. */
  private _ArrangeButtons(): void {
    const { labName, labLevel, _buttonOffsetsPx: offsetsPx } = this;
    const visibleButtons = [this.btnLook, this.btnChat, this.btnAdd, this.btnBlack].filter(({ visible }) => visible);
    const height = offsetsPx[visibleButtons.length - 1] + 14;
    this.SetContentSize(this.width, height);
    for (const [i, button] of visibleButtons.entries()) button.y = height - offsetsPx[i];
    labName.y = height - 16 - labName.height;
    labLevel.y = labName.y - labLevel.height - 2;
    const { x, y } = Mgr.friend.menuPlace;
    this.MoveTo(this.ClampToLayer({ x: x + gapPx, y: y - height / 2 }));
  }
}
