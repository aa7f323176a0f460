import type { Node } from '#platform/node';
import { ScrollDirection, ScrollView } from './scrollView';

const settleSeconds = 0.2;

/** A scrolling list that lays out its items one after the other. For many rows of one kind, see `MUITableView`. */
export class MUIListView extends ScrollView {
  gap = 0;
  /** Centres the items across the list; otherwise they are at its left, or at its lower edge. */
  isCentred = false;
  /** Comes to rest with a whole item at its upper edge. */
  snapsToItems = false;
  private _items: Node[] = [];

  /** Leaves out items that have been removed from the content. */
  get items(): readonly Node[] {
    this._items = this._items.filter((item) => item.parent === this.content);
    return this._items;
  }

  override addChild(item: Node): void {
    this.InsertItem(item, this._items.length);
  }

  InsertItem(item: Node, index: number): void {
    super.addChild(item);
    this._items.splice(index, 0, item);
    this.LayOutItems();
  }

  RemoveItem(item: Node): void {
    item.removeFromParent();
    this.LayOutItems();
  }

  override removeAllChildren(cleanup?: boolean): void {
    super.removeAllChildren(cleanup);
    this.LayOutItems();
  }

  protected override OnStopped(): void {
    if (!this.snapsToItems) return;
    const { height } = this.content;
    const scrolled = this.GetScrollOffset().y;
    const Top = (item: Node) => height - item.y - (1 - item.anchorY) * item.height * item.scaleY;
    const itemTops = this.items
      .filter(({ visible }) => visible)
      .map((item) => Math.min(Top(item), height - this.height));
    const nearest = itemTops.reduce((a, b) => (Math.abs(b - scrolled) < Math.abs(a - scrolled) ? b : a), 0);
    if (Math.abs(nearest - scrolled) > 1) this.ScrollTo(0, nearest, settleSeconds);
  }

  /** To be called after items have changed their sizes or visibility. */
  LayOutItems(): void {
    const { gap, isCentred, width, height } = this;
    const isAcross = this.GetDirection() === ScrollDirection.Horizontal;
    const shown = this.items.filter((item) => item.visible);
    let length = -gap;
    for (const item of shown) length += gap + (isAcross ? item.width * item.scaleX : item.height * item.scaleY);
    let position = isAcross ? 0 : Math.max(0, length);
    for (const item of shown) {
      const [itemWidth, itemHeight] = [item.width * item.scaleX, item.height * item.scaleY];
      if (!isAcross) position -= itemHeight;
      const across = isCentred ? (isAcross ? height - itemHeight : width - itemWidth) / 2 : 0;
      item.setPosition(
        (isAcross ? position : across) + item.anchorX * itemWidth,
        (isAcross ? across : position) + item.anchorY * itemHeight,
      );
      position += isAcross ? itemWidth + gap : -gap;
    }
    if (isAcross) this.SetInnerSize(Math.max(0, length), height);
    else this.SetInnerSize(width, Math.max(0, length));
  }
}
