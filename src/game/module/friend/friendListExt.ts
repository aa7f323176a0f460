import { EscapeMarkup } from '#engine/common/markup';
import { Mgr } from '#game/main/mgr';
import { FriendList } from '#game/ui/friend';
import { FaceNumberOf, FaceUrl } from './faceOf';
import type { FriendRelationInfo } from './friendMessages';

const emptyPlaceFaceUrl = FaceUrl(4);

/** A row of the friend list: a player, or an empty place. */
export class FriendListExt extends FriendList {
  private _info!: FriendRelationInfo;

  override Init(): void {
    super.Init();
    this.btnLook.OnClick((_, { x, y }) => Mgr.friend.ShowMenu(this._info.playerId, { x, y }));
  }

  SetInfomation(info: FriendRelationInfo | undefined, isSelected: boolean): void {
    this.SetSubject(info?.playerId);
    this.imgHead.opacity = info ? 255 : 50;
    this.opacity = info ? 255 : 190;
    this.labOnline.visible = Boolean(info);
    if (info) this._ShowPlayer(info, isSelected);
    else this._ShowEmptyPlace();
  }

  private _ShowEmptyPlace(): void {
    this.imgHead.SetImage(emptyPlaceFaceUrl);
    this.imgHead.gray = true;
    for (const part of [this.imgList, this.imgCover, this.btnLook, this.imgCue]) part.visible = false;
    this.imgCover1.visible = true;
    this.labName.SetText('虚位以待');
    this.labName.SetColor(0xa9a4a8);
    this.lablevel.SetText('江湖某处');
    this.lablevel.SetColor(0x8d8a94);
  }

  private _ShowPlayer(info: FriendRelationInfo, isSelected: boolean): void {
    this._info = info;
    const { playerId, name, level, state, sex } = info;
    const isOffline = !state;
    this.imgHead.SetImage(FaceUrl(FaceNumberOf(playerId, sex)));
    this.imgHead.gray = isOffline;
    this.imgList.visible = !isSelected && !isOffline;
    this.imgCover1.visible = !isSelected && isOffline;
    this.imgCover.visible = isSelected;
    this.btnLook.visible = isSelected;
    this.imgCue.visible = Mgr.chat.TalkWith(playerId).unreadCount > 0;
    this.labName.SetText(EscapeMarkup(name));
    this.lablevel.SetText(`Lv.${level}`);
    this.labOnline.SetText(isOffline ? '离线' : '在线');
    this.labName.SetColor(isSelected ? 0x3a2418 : isOffline ? 0xa9a4a8 : 0xfff8e8);
    this.lablevel.SetColor(isSelected ? 0x7a5634 : 0xb9b2ac);
    this.labOnline.SetColor(isSelected ? 0x3f6e2e : isOffline ? 0x8d8a94 : 0xa9dd8d);
  }
}
