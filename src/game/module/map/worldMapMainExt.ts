import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { WorldMapMain } from '#game/ui/map';
import type { MapMainExt } from './mapMainExt';
import { MapTypeEnum } from './mapTypeEnum';
import { MapUtil } from './mapUtil';
import { HasPlaces } from './worldMapPanelExt';

const updateSeconds = 0.2;
const { TYPE_AREA, TYPE_WORLD } = MapTypeEnum;

/** The map window. It opens with the current map. */
export class WorldMapMainExt extends WorldMapMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  panelMgr!: TabPages;
  private _timeId = -1;
  private _lastPosition = '';

  override Init(): void {
    super.Init();
    this.btnclose.OnClick(() => Mgr.uiMgr.HidePanel(this));
    this.sbtnWorld.visible = HasPlaces();
    this.panelMgr = new TabPages(
      this.imgBg,
      [
        [TYPE_AREA, this.sbtnQuyu, 'MapMainExt'],
        [TYPE_WORLD, this.sbtnWorld, 'WorldMapPanelExt'],
      ],
      { keepsOpenPage: true },
    );
  }

  get areaPage(): MapMainExt | undefined {
    return this.panelMgr.Get<MapMainExt>(TYPE_AREA);
  }

  override OnShow(): void {
    super.OnShow();
    this.panelMgr.Show(TYPE_AREA);
    this.RefreshMapInfo();
    this._timeId = TimerUtil.TimeUpdate(this.Updata, this, updateSeconds);
  }

  override OnHide(): void {
    super.OnHide();
    TimerUtil.ClearTimeUpdate(this._timeId);
    this._timeId = -1;
  }

  RefreshMapInfo(): void {
    const isFree = MapUtil.isMapCanPK(Mgr.sceneMap.nMapId);
    this.labPK.visible = !isFree;
    this.labPK1.visible = isFree;
    this.labMapName.SetString(`当前地图：${Mgr.sceneMap.sMapName}`);
  }

  /** The player has come to another map while the window is open. */
  OnMapEntered(): void {
    this.RefreshMapInfo();
    this.panelMgr.page?.OnShow();
  }

  /** Updates the player's arrow and path. */
  Updata(): void {
    const player = Mgr.mainPlayer;
    const now = player ? `${player.x},${player.y}` : '';
    if (now === this._lastPosition) return;
    this._lastPosition = now;
    if (this.panelMgr.current === TYPE_AREA) this.areaPage?.Updata();
  }
}
