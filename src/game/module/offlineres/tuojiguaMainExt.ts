import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { ScrollView } from '#engine/ui/base/scrollView';
import { UIUtil } from '#engine/utils/uiUtil';
import type { UIModel } from '#game/base/effect/uiModel';
import { Mgr } from '#game/main/mgr';
import type { SimpleItemInfo } from '#game/module/backpack/backpackMessages';
import { CreatePlayerFigure } from '#game/module/player/heroModel';
import { SetTypeEnum } from '#game/module/plugset/setTypeEnum';
import { TuojiguaMain } from '#game/ui/setting';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { TimeUtil } from '#game/utils/timeUtil';
import { TuojiguaItemExt } from './tuojiguaItemExt';

const itemsPerRow = 2;
const gapPx = 8;
/** Small enough that the wings don't cover the text beside the model. */
const modelScale = 0.88;

/** Offline hunting report (离线挂机): the time, the experience and the items that it has brought. */
export class TuojiguaMainExt extends TuojiguaMain {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _list!: ScrollView;
  private _model: UIModel | null = null;

  override Init(): void {
    super.Init();
    this._list = new ScrollView(this.imgList.width, this.imgList.height);
    this.imgList.addChild(this._list);
    this.btnYep.OnClick(() => Mgr.uiMgr.HidePanel(this));
    this.btnSeting.OnClick(() => Mgr.uiMgr.ShowPanelByType('SettingPanelExt').ChangePanel(SetTypeEnum.SETTING_HOOK));
  }

  override OnShow(): void {
    super.OnShow();
    this._model = CreatePlayerFigure(Mgr.player.mainPlayer);
    this._model.setScale(modelScale);
    this._model.setPosition(this.imgModel.width / 2, 0);
    this.imgModel.addChild(this._model);
    MainButtonLight.ShowLight(this.btnYep);
  }

  override OnHide(): void {
    super.OnHide();
    this._model?.Dispose();
    this._model = null;
    MainButtonLight.HideLight(this.btnYep);
  }

  SetInfo(pluginTime: number, remainTime: number, exp: number, items: readonly SimpleItemInfo[]): void {
    UIUtil.ConnectLabelHtmlText(this.labCue, [pluginTime, remainTime].map(TimeUtil.SecondToDHMS2));
    UIUtil.ConnectLabelHtmlText(this.labCue1, [Mgr.player.mainPlayer.attributeData.level]);
    UIUtil.ConnectLabelHtmlText(this.labCue2, [exp]);
    this.labCue4.visible = !items.length;
    this._list.removeAllChildren();
    const rows = items.map((item) => {
      const row = new TuojiguaItemExt();
      row.LoadPanel();
      row.Show(item);
      this._list.addChild(row);
      return row;
    });
    const rowPitchPx = (rows[0]?.height ?? 0) + gapPx;
    const listHeightPx = Math.ceil(rows.length / itemsPerRow) * rowPitchPx;
    this._list.SetInnerSize(this.imgList.width, listHeightPx);
    for (const [i, row] of rows.entries())
      row.setPosition(
        (i % itemsPerRow) * (row.width + gapPx),
        listHeightPx - (Math.floor(i / itemsPerRow) + 1) * rowPitchPx,
      );
    this._list.ScrollToTop();
  }
}
