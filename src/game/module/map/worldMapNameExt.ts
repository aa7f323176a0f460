import { WorldMapName } from '#game/ui/map';

/** The name of a map on the world map. */
export class WorldMapNameExt extends WorldMapName {
  SetData(name: string, minLv: number, maxLv: number): void {
    this.labMapname.SetString(name);
    this.labLv.SetString(`（${minLv}-${maxLv} 级）`);
  }

  SetPk(isPk: boolean): void {
    this.imgBg.visible = isPk;
    this.imgZhongli.visible = !isPk;
  }

  LockMap(isLock: boolean): void {
    this.imgIcon.visible = isLock;
    this.imgIcon1.visible = !isLock;
  }
}
