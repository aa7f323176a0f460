import { Mgr } from '#game/main/mgr';
import { FriendList } from '#game/ui/friend';
import { FaceOf, FaceUrl } from './faceOf';
import type { FriendRelationInfo } from './friendMessages';

const stranger = FaceUrl(4);

/** Somebody whom the player knows, or the shadow of who may come. */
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
    if (info) this._ShowPerson(info, isSelected);
    else this._ShowShadow();
  }

  private _ShowShadow(): void {
    this.imgHead.SetImage(stranger);
    this.imgHead.gray = true;
    for (const part of [this.imgList, this.imgCover, this.btnLook, this.imgCue]) part.visible = false;
    this.imgCover1.visible = true;
    this.labName.SetText('虚位以待');
    this.labName.SetColor(0xa9a4a8);
    this.lablevel.SetText('江湖某处');
    this.lablevel.SetColor(0x8d8a94);
  }

  private _ShowPerson(info: FriendRelationInfo, isSelected: boolean): void {
    this._info = info;
    const { playerId, name, level, state, icon } = info;
    const isAway = !state;
    this.imgHead.SetImage(FaceUrl(FaceOf(playerId, icon)));
    this.imgHead.gray = isAway;
    this.imgList.visible = !isSelected && !isAway;
    this.imgCover1.visible = !isSelected && isAway;
    this.imgCover.visible = isSelected;
    this.btnLook.visible = isSelected;
    this.imgCue.visible = Mgr.chat.TalkWith(playerId).unread > 0;
    this.labName.SetText(name ?? '');
    this.lablevel.SetText(`${level}级`);
    this.labOnline.SetText(isAway ? '离线' : '在线');
    this.labName.SetColor(isSelected ? 0x3a2418 : isAway ? 0xa9a4a8 : 0xfff8e8);
    this.lablevel.SetColor(isSelected ? 0x7a5634 : 0xb9b2ac);
    this.labOnline.SetColor(isSelected ? 0x3f6e2e : isAway ? 0x8d8a94 : 0xa9dd8d);
  }
}
