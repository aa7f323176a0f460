import { Filter } from '#engine/filter/filter';
import type { MUIButton } from '#engine/ui/base/button';
import { ScrollDirection, ScrollView } from '#engine/ui/base/scrollView';
import { Q_map, Q_minimapshow } from '#game/data/bean/maps';
import { Extra } from '#game/data/extras';
import { Mgr } from '#game/main/mgr';
import { WorldMapPanel } from '#game/ui/map';
import { MapUtil } from './mapUtil';
import { WorldMapNameExt } from './worldMapNameExt';

const captionOverlapPx = 8;

/** The map of each button, and its name. One button has a map only if the tables name it: see `Extras.worldMaps`. */
const destinations = [
  ['btnMap', 116, '京城'],
  ['btnMap1', 100, '渡口集市'],
  ['btnMap2', 105, '桃花菀'],
  ['btnMap3', 0, ''],
  ['btnMap4', 888, '陈家沟'],
  ['btnMap5', 127, '白桦林雅居'],
  ['btnMap6', 134, '雪域'],
  ['btnMap7', 128, '白桦林南山'],
  ['btnMap8', 130, '皇山'],
  ['btnMap9', 103, '枯木山庄'],
  ['btnMap10', 106, '塔冢'],
  ['btnMap11', 132, '秦淮'],
  ['btnMap12', 133, '松山'],
  ['btnMap13', 129, '瀑布·沉船秘藏'],
] as const;

/** The buttons with their maps and names: the usual ones, unless the tables name others. */
const GetPlaces = () => {
  const ownMapIds = Extra('worldMaps');
  if (!ownMapIds.length) return destinations;
  return destinations.map(([button], i) => [button, ownMapIds[i], Q_map.Get(ownMapIds[i])?.q_map_name ?? ''] as const);
};

/** Whether the world map shows any place. */
export const HasPlaces = (): boolean => GetPlaces().some(([, map]) => Q_minimapshow.Get(map));

/** Page of the map window: the world map. A tap on a map takes the player there. */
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

  override OnShow(): void {
    super.OnShow();
    this.Update();
    if (this.isInWorld) this._vScrollView.ScrollTo(this.imgHeadBg.x - this.width / 2, 0);
  }

  override Update(): void {
    this.isInWorld = false;
    for (const [button, map, name] of GetPlaces()) this._ShowMap(map, this[button], name);
    this.imgHeadBg.visible = this.isInWorld;
  }

  private _ShowMap(map: number, button: MUIButton, name: string): void {
    const row = Q_minimapshow.Get(map);
    button.visible = Boolean(row);
    if (!row) return;
    const caption = this._CaptionOf(map, button);
    caption.SetData(name, row.q_min_lv, row.q_max_lv);
    caption.SetPk(MapUtil.isMapCanPK(map));
    const isLocked = Mgr.player.mainPlayer.attributeData.level < row.q_min_lv;
    for (const part of [button, caption]) (isLocked ? Filter.GrayScale : Filter.UnGray)(part);
    caption.LockMap(isLocked);
    // A tap on the name works, too.
    for (const part of [button, caption])
      part.OnClick(() => {
        Mgr.map.FlyToMap(map);
        Mgr.uiMgr.HidePanelByType('WorldMapMainExt');
      });
    if (map !== Mgr.sceneMap.nMapId) return;
    this.isInWorld = true;
    this.imgHeadBg.setPosition(button.x + button.width / 2, button.y + button.height * 0.78);
  }

  private _CaptionOf(map: number, button: MUIButton): WorldMapNameExt {
    const shownTip = this._mapTips.get(map);
    if (shownTip) return shownTip;
    const caption = new WorldMapNameExt();
    caption.LoadPanel();
    caption.setAnchor(0.5, 1);
    caption.setPosition(button.x + button.width / 2, button.y + captionOverlapPx);
    this.panPanel1.addChild(caption, 10);
    this._mapTips.set(map, caption);
    return caption;
  }
}
