import { EscapeMarkup } from '#engine/common/markup';
import { RoleList } from '#game/ui/login';
import { GameConfig, type ServerRecord } from '../../../gameConfig';
import { ChooseOnTap, StateDotUrl } from './serverListExt';

const headUrls = ['other/liaotian/image/touxiang2.png', 'other/liaotian/image/touxiang1.png'];

/** A card for a server on which the account has a role. */
export class RoleListExt extends RoleList {
  private server: ServerRecord | null = null;

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(false);
    ChooseOnTap(this.btn1, () => this.server);
  }

  SetData(server: ServerRecord): void {
    this.server = server;
    const role = GameConfig.roleData?.find(({ serverId }) => String(serverId) === String(server.SERVER_ID));
    this.labServer.SetString(server.NAME);
    this.labName.SetString(EscapeMarkup(role?.roleName));
    this.labLevel.SetString(String(role?.level ?? 0));
    this.imgHead.SetImage(headUrls[(role?.job ?? 1) === 1 ? 0 : 1]);
    this.imgPoint.SetImage(StateDotUrl(server));
  }
}
