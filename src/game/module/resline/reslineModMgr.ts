/** Growth lines come with their own screens; until then nobody owns one. */
export class ReslineModMgr {
  EquipResline(_type?: number): void {}
  UnEquipResline(_type?: number): void {}
}
