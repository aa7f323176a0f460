import { Mgr } from '#game/main/mgr';
import type { ResStartArenaMessage } from '#game/module/arena/arenaMessages';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { FubenWinExt } from './fubenWinExt';

const closeAfterSeconds = 5;

/** The victory in an arena duel, with the rewards. */
export class ArenaWinExt extends FubenWinExt {
  callback: (() => void) | null = null;

  override Init(): void {
    super.Init();
    this.btnOk.OnClick(() => this.OnConfirm());
  }

  SetData({ itemInfos }: ResStartArenaMessage, callback: () => void): void {
    const { btnOk, btnGo, imgBg } = this;
    this.callback = callback;
    btnGo.visible = false;
    btnOk.x = (imgBg.uiWidth - btnOk.uiWidth) / 2;
    btnOk.SetTitleText('我知道了');
    MainButtonLight.SetMainStyle(btnOk, true);
    this._ShowRewards(itemInfos.map(({ mod, num }) => ({ itemModelId: mod, itemNum: num })));
    this._StartCountdown(closeAfterSeconds);
  }

  override NextZone(): void {
    this.OnConfirm();
  }

  OnConfirm(): void {
    this.callback?.();
    Mgr.uiMgr.HidePanel(this);
  }
}
