import { EscapeMarkup } from '#engine/common/markup';
import { Mgr } from '#game/main/mgr';
import { AddFriendList1 } from '#game/ui/friend';
import { FaceNumberOf, FaceUrl } from './faceOf';
import type { RecFriendInfo } from './friendMessages';

/** A player who is recommended or was found, with a button to apply for friendship. */
export class AddFriendList1Ext extends AddFriendList1 {
  private _info!: RecFriendInfo;
  /** Called after an application: another row may show the same player. */
  onApplied: (() => void) | null = null;

  override Init(): void {
    super.Init();
    this.imgHead.OnClick((_, { x, y }) => Mgr.friend.ShowMenu(this._info.playerId, { x, y }));
    this.btnAdd.OnClick(() => {
      if (Mgr.friend.SendReqApplyFriendMessage(this._info.playerId)) this.onApplied?.();
    });
  }

  UpdataInfo(info: RecFriendInfo): void {
    this._info = info;
    const { playerId, name, level, icon } = info;
    this.SetSubject(playerId);
    const isFriend = Mgr.friend.IsFriend(playerId);
    const isFriendOrApplied = isFriend || Mgr.friend.HasApplied(playerId);
    this.imgHead.SetImage(FaceUrl(FaceNumberOf(playerId, icon)));
    this.labName.SetText(EscapeMarkup(name));
    this.lablevel.SetText(`Lv.${level}`);
    this.labName1.SetText(isFriend ? '好友' : '（已申请）');
    this.labName1.visible = isFriendOrApplied;
    this.btnAdd.visible = !isFriendOrApplied && !playerId.Equal(Mgr.player.mainPlayer.sid);
  }
}
