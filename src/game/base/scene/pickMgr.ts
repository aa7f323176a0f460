import type { SceneItem } from './obj/sceneItem';

/** What lies on the ground; taking it up comes with the fight. */
export class PickMgr {
  readonly items = new Set<SceneItem>();

  AddItem(item: SceneItem): void {
    this.items.add(item);
  }

  RemoveItem(item: SceneItem): void {
    this.items.delete(item);
  }

  PickPropItemByHand(_item: SceneItem): void {}
}
