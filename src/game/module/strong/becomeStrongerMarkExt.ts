import { JXLAYOUT_RB } from '#engine/ui/base/layoutComponent';
import { UIRes } from '#engine/ui/base/uiRes';
import { Mgr } from '#game/main/mgr';
import { GuildBossMark } from '#game/ui/tips';
import type { Check } from './strongChecks';

/** Something new can be done to become stronger. It lies under every window. */
export class BecomeStrongerMarkExt extends GuildBossMark {
  type = 0;
  private _Go: (() => void) | null = null;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_RB;
    this.layoutCom.layoutOffx = -400;
    this.layoutCom.layoutOffy = 134;
    this.z = -2;
  }

  override Init(): void {
    super.Init();
    this.btnJoin.OnClick(() => {
      Mgr.uiMgr.HidePanel(this);
      this._Go?.();
    });
  }

  UpdateView({ type, what, deed }: Check, icon: string, go: () => void): void {
    this.type = type;
    this._Go = go;
    this.labName.SetString(`可${deed}`);
    this.lab2.SetString(what);
    this.btnJoin.SetTitleText(`前往${deed}`);
    UIRes.LoadOtherRes('other/xingongnengkaiqi');
    this.imgIcon.SetImage(icon);
  }
}
