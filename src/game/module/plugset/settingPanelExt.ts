import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import type { UIModel } from '#game/base/effect/uiModel';
import { Mgr } from '#game/main/mgr';
import { CreatePlayerFigure } from '#game/module/player/heroModel';
import { SettingPanel } from '#game/ui/setting';
import { SetTypeEnum } from './setTypeEnum';

/** The settings window. It opens on the page that was shown last. */
export class SettingPanelExt extends SettingPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _pages!: TabPages;
  private _model: UIModel | null = null;

  override Init(): void {
    super.Init();
    this._pages = new TabPages(this.imgBg, [
      [SetTypeEnum.SETTING_HOOK, this.sbtnGuaji, 'GuajiSettingMainExt'],
      [SetTypeEnum.SETTING_SYSTERM, this.sbtnXitong, 'SystemSettingMainExt'],
      [SetTypeEnum.SETTING_CHAT, this.sbtnChat, 'ChatSettingMainExt'],
      [SetTypeEnum.SETTING_ACCOUNT, this.sbtnZhanghao, 'AccountSettingMainExt'],
    ]);
  }

  get page() {
    return this._pages.page;
  }

  ChangePanel(type: number): void {
    this._pages.Show(type);
  }

  override OnShow(): void {
    super.OnShow();
    this._model = CreatePlayerFigure(Mgr.player.mainPlayer);
    this._model.setPosition(this.imgModel.width / 2, 0);
    this.imgModel.addChild(this._model);
  }

  override OnHide(): void {
    super.OnHide();
    this._model?.Dispose();
    this._model = null;
  }
}
