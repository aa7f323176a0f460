export class StrongModMgr {
  ClearAll(): void {}
}
