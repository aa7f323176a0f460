import { Filter } from '#engine/filter/filter';
import type { MUIButton } from '#engine/ui/base/button';
import { ScrollDirection, ScrollView } from '#engine/ui/base/scrollView';
import { Q_map, Q_minimapshow } from '#game/data/bean/maps';
import { Mgr } from '#game/main/mgr';
import { WorldMapPanel } from '#game/ui/map';
import { MapUtil } from './mapUtil';
import { WorldMapNameExt } from './worldMapNameExt';

const captionFoot = 8;

/** All places on one scroll: a tap takes the player there. */
export class WorldMapPanelExt extends WorldMapPanel {
  type = 0;
  isInWorld = false;
  private readonly _mapTips = new Map<number, WorldMapNameExt>();
  private _vScrollView!: ScrollView;

  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    const { panPanel1: world, imgHeadBg } = this;
    this._vScrollView = new ScrollView(this.width, this.height);
    this._vScrollView.SetDirection(ScrollDirection.Horizontal);
    this._vScrollView.SetScrollBarEnabled(false);
    this.addChild(this._vScrollView);
    world.removeFromParent(false);
    this._vScrollView.addChild(world);
    this._vScrollView.SetInnerSize(world.width, world.height);
    world.setPosition(0, 0);
    imgHeadBg.removeFromParent(false);
    imgHeadBg.setAnchor(0.5, 0);
    world.addChild(imgHeadBg, 11);
  }

  private get _places(): readonly (readonly [map: number, button: MUIButton])[] {
    return [
      [1001, this.btnMap],
      [1005, this.btnMap1],
      [1006, this.btnMap2],
      [2001, this.btnMap3],
      [1007, this.btnMap4],
      [1008, this.btnMap5],
      [1009, this.btnMap6],
      [1010, this.btnMap7],
      [1011, this.btnMap8],
    ];
  }

  override OnShow(): void {
    super.OnShow();
    this.isInWorld = false;
    for (const [map, button] of this._places) this._ShowPlace(map, button);
    this.imgHeadBg.visible = this.isInWorld;
  }

  private _ShowPlace(map: number, button: MUIButton): void {
    const row = Q_minimapshow.Get(map);
    button.visible = Boolean(row);
    if (!row) return;
    const caption = this._Caption(map, button);
    caption.SetData(Q_map.Get(map)?.q_map_name ?? '', row.q_min_lv, row.q_max_lv);
    caption.SetPk(MapUtil.isMapCanPK(map));
    const isLocked = Mgr.player.mainPlayer.attributeData.level < row.q_min_lv;
    for (const part of [button, caption]) (isLocked ? Filter.GrayScale : Filter.UnGray)(part);
    caption.LockMap(isLocked);
    button.OnClick(() => {
      Mgr.map.SendReqGoldMapTransMessage(map);
      Mgr.uiMgr.HidePanelByType('WorldMapMainExt');
    });
    if (map !== Mgr.sceneMap.nMapId) return;
    this.isInWorld = true;
    this.imgHeadBg.setPosition(button.x + button.width / 2, button.y + button.height * 0.78);
    this._vScrollView.ScrollTo(button.x + button.width / 2 - this.width / 2, 0);
  }

  private _Caption(map: number, button: MUIButton): WorldMapNameExt {
    const known = this._mapTips.get(map);
    if (known) return known;
    const caption = new WorldMapNameExt();
    caption.LoadPanel();
    caption.SetTouchEnabled(false);
    caption.setAnchor(0.5, 1);
    caption.setPosition(button.x + button.width / 2, button.y + captionFoot);
    this.panPanel1.addChild(caption, 10);
    this._mapTips.set(map, caption);
    return caption;
  }
}
