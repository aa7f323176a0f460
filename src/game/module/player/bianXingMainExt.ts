import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import type { UIModel } from '#game/base/effect/uiModel';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { BianXingMain } from '#game/ui/else';
import { CreatePlayerFigure } from './heroModel';

const [maleJob, femaleJob] = [1, 2];

/** The window that changes the role's gender and uses up a card. It shows the new figure. */
export class BianXingMainExt extends BianXingMain {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _model: UIModel | null = null;

  /** The new gender; 0 for roles that can't change it. */
  private get _newSex(): number {
    const { job } = Mgr.player.mainPlayer;
    return job === maleJob ? femaleJob : job === femaleJob ? maleJob : 0;
  }

  override Init(): void {
    super.Init();
    this.btnNo.OnClick(() => Mgr.uiMgr.HidePanel(this));
    this.btnConfirm.OnClick(() => {
      if (this._newSex) Mgr.player.SendReqPlayerChangeNameMessage(null, this._newSex);
      // A second tap would change it back and use up a second card.
      Mgr.uiMgr.HidePanel(this);
    });
  }

  override OnShow(): void {
    super.OnShow();
    const job = this._newSex || Mgr.player.mainPlayer.job;
    this.imgHead.SetImage(ResUrl.GetPlayerHeadUrl(job));
    this._model = CreatePlayerFigure({ job, curFashion: [] });
    this._model.setPosition(this.imgModel.width / 2, 0);
    this.imgModel.addChild(this._model);
  }

  override OnHide(): void {
    super.OnHide();
    this._model?.Dispose();
    this._model = null;
  }
}
