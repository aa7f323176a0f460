/*
 * Checks scroll views, lists, pages and tables by sending them touches and wheel events and
 * stepping frames by hand. Two clocks run apart: the faked performance clock, which gives a finger
 * its speed, is moved by swipe and advanceTimersByTime, while pass steps the director, which moves
 * the animations. A test therefore swipes first and then passes time to let a fling, a spring or a
 * page turn play out. Each test starts with a new scene and an empty told, in which callbacks
 * leave their messages in order.
 */
import '#platform/headless';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { director } from '#platform/director';
import { events } from '#platform/events';
import { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import { touches } from '#platform/touch';
import { MUIListView } from './listView';
import { MUIPageView } from './pageView';
import { ScrollDirection, ScrollView } from './scrollView';
import { MUITableView, TableCell, type TableSource } from './tableView';
import { Widget } from './widget';

let scene: Scene;
let told: string[];

beforeEach(() => {
  // Only performance is faked, since the scroll view reads its time from performance.now.
  vi.useFakeTimers({ toFake: ['performance'] });
  // A test may end with a finger still down, as the one about springing back does, and finger 1
  // has to be free for the next.
  touches.cancelAll();
  scene = new Scene();
  scene.enter();
  told = [];
});

afterEach(() => {
  scene.destroy();
  vi.useRealTimers();
});

function pass(seconds: number, frame = 1 / 60): void {
  // Rounds up to whole frames: 0.12 seconds in frames of 0.05 make three steps.
  for (let left = seconds; left > 0; left -= frame) director.step(frame);
}

/** Drags a finger from 100, 100, in steps of 10 ms, and rests before it leaves. */
function swipe(dx: number, dy: number, { steps = 10, rest = 0 } = {}): void {
  // y counts upwards, so a positive dy pushes the content up and scrolls towards its end. With the
  // default 10 steps, a dy of 110 is 11 points every 10 ms, or 1100 points a second.
  touches.begin(scene, 1, 100, 100);
  for (let i = 1; i <= steps; i++) {
    vi.advanceTimersByTime(10);
    touches.move(1, 100 + (dx * i) / steps, 100 + (dy * i) / steps);
  }
  // Time without movement takes the finger's speed away, so a drag with a rest of 200 ends without
  // a fling.
  vi.advanceTimersByTime(rest);
  touches.end(1, 100 + dx, 100 + dy);
}

/** A view of 200 by 200 onto 200 by 2000, all of which is one button. */
function view(): ScrollView {
  const made = new ScrollView(200, 200);
  made.SetInnerSize(200, 2000);
  const button = new Widget();
  button.SetContentSize(200, 2000);
  button.OnClick(() => told.push('click'));
  made.addChild(button);
  scene.addChild(made);
  return made;
}

const down = (of: ScrollView) => of.GetScrollOffset().y;

test('a tap reaches the button in the list, a drag moves the list and clicks nothing', () => {
  const list = view();
  swipe(4, 8);
  expect([told, down(list)]).toEqual([['click'], 0]);
  swipe(0, 110, { rest: 200 });
  expect(told).toEqual(['click']);
  // The first 10 of the 110 points only start the drag: at 111 it begins as if from 110, and from
  // there to 210 the list moves 100.
  expect(down(list)).toBe(100);
  pass(0.5);
  expect(down(list)).toBe(100);
});

test('a horizontal drag does not scroll a vertical list, and a short list does not scroll at all', () => {
  const list = view();
  // 60 across against 20 up isn't mostly vertical, so the list doesn't claim the touch and the
  // button still gets its click.
  swipe(60, 20);
  expect([told, down(list)]).toEqual([['click'], 0]);
  list.SetInnerSize(200, 150);
  swipe(0, 60);
  expect(told).toEqual(['click', 'click']);
  // Content of 150 in a view of 200 rests at the upper edge, which puts its lower left corner at
  // 200 - 150 = 50.
  expect(list.GetContentOffset().y).toBe(50);
});

test.each([1 / 60, 1 / 144, 1 / 20])(
  'a flung list stops at the same position at any frame rate (frames of %f s)',
  (frame) => {
    const list = view();
    swipe(0, 110);
    pass(0.1, frame);
    expect(down(list)).toBeGreaterThan(150);
    pass(3, frame);
    // 1100 points a second, for 0.38 seconds.
    expect(down(list)).toBeGreaterThan(480);
    // The drag itself gives 100, and a fling of 1100 * 0.38 = 418 makes that about 518.
    expect(down(list)).toBeLessThan(530);
  },
);

test('a touch stops a flung list and taps nothing', () => {
  const list = view();
  swipe(0, 110);
  pass(0.1);
  const at = down(list);
  // The finger doesn't move, but Grab finds the list faster than 60 points a second and has the
  // touch swallowed, so the button gets no click.
  swipe(0, 0);
  pass(1);
  expect([told, down(list)]).toEqual([[], at]);
});

test('beyond its edge a list follows the finger ever less, and springs back', () => {
  const list = view();
  touches.begin(scene, 1, 100, 100);
  touches.move(1, 100, 0);
  const first = down(list);
  touches.move(1, 100, -100);
  expect(first).toBeLessThan(-20);
  // Both values are negative, so the second 100 points of the finger must move the list less than
  // the first did.
  expect(down(list) - first).toBeGreaterThan(first);
  touches.end(1, 100, -100);
  vi.advanceTimersByTime(10);
  pass(1);
  expect(down(list)).toBe(0);
  list.SetBounceEnabled(false);
  touches.begin(scene, 1, 100, 100);
  touches.move(1, 100, 0);
  expect(down(list)).toBe(0);
});

test('a list flung against its end runs a little beyond and springs back', () => {
  const list = view();
  list.ScrollTo(0, 1500);
  // Four steps of 75 points are 7500 points a second. The drag adds 290 to 1500, so the finger
  // leaves at 1790, just before the end at 1800.
  swipe(0, 300, { steps: 4 });
  let furthest = 0;
  for (let i = 0; i < 120; i++) {
    pass(1 / 60);
    furthest = Math.max(furthest, down(list));
  }
  expect(furthest).toBeGreaterThan(1810);
  expect(furthest).toBeLessThan(1850);
  expect(down(list)).toBe(1800);
});

test('the wheel moves the topmost list under it, and none under a window or beside one with a veil', () => {
  const list = view();
  const turn = (x: number) => {
    events.emit('wheel', { x, y: 100, delta: 100 });
    // The second event comes before any frame has passed; both must count in full, which makes
    // 200.
    events.emit('wheel', { x, y: 100, delta: 100 });
    pass(0.5);
    return down(list);
  };
  const neighbour = view();
  neighbour.setPosition(300, 0);
  expect([turn(300), turn(100)]).toEqual([0, 200]);
  const window = new Widget();
  window.SetContentSize(200, 200);
  window.SetTouchEnabled(true);
  scene.addChild(window);
  expect(turn(100)).toBe(200);
  window.setPosition(400, 400);
  expect(turn(100)).toBe(400);
  // The window still lies at 400, 400, but covers now answers for every point, so it stops the
  // wheel at 100, 100 too.
  window.covers = () => true;
  expect(turn(100)).toBe(400);
});

test('the scroll position, counted from the top, stays when the content grows', () => {
  const list = view();
  list.ScrollTo(0, 300);
  list.SetInnerSize(200, 5000);
  // The lowest offset goes from -1800 to -4800, so the content's own offset has to move from -1500
  // to -4500 to stay 300 from the top.
  expect(down(list)).toBe(300);
  list.SetInnerSize(200, 400);
  expect(down(list)).toBe(200);
  list.ScrollToTop(0.2);
  pass(0.1);
  expect(down(list)).toBeLessThan(200);
  pass(0.3);
  expect(down(list)).toBe(0);
});

test('a list that shrinks while it scrolls to its end stops at the new end', () => {
  const list = view();
  list.ScrollToBottom(0.3);
  pass(0.1);
  list.SetInnerSize(200, 1000);
  pass(0.3);
  // The scroll began with its target at 1800; the content of 1000 now ends at 1000 - 200 = 800.
  expect(down(list)).toBe(800);
});

test('a dragged list stays under the finger when rows are added or removed, and can then be flung', () => {
  const list = view();
  list.ScrollTo(0, 500);
  touches.begin(scene, 1, 100, 100);
  touches.move(1, 100, 140);
  expect(down(list)).toBe(530);
  list.SetInnerSize(200, 2300);
  // As if rows of 100 in all had gone from above: 530 becomes 430. The finger's next 20 points
  // must lead on from there to 450.
  list.ShiftTo(0, 430);
  for (const y of [150, 160]) {
    vi.advanceTimersByTime(10);
    touches.move(1, 100, y);
  }
  expect(down(list)).toBe(450);
  touches.end(1, 100, 160);
  pass(0.1);
  const flown = down(list);
  expect(flown).toBeGreaterThan(460);
  list.ShiftTo(0, flown - 100);
  pass(0.1);
  // The shift alone would leave the list at flown - 100; being more than 5 points further shows
  // that the fling went on.
  expect(down(list)).toBeGreaterThan(flown - 95);
});

test('FitContent makes the content reach down to its lowest child, and keeps the scroll position', () => {
  const list = new ScrollView(100, 100);
  list.SetInnerSize(100, 100);
  const low = new Node();
  low.setContentSize(50, 30);
  low.setPosition(10, -200);
  list.addChild(low);
  list.FitContent();
  // The child's lower edge at -200 is 300 below the content's top at 100. Everything is raised by
  // 200, so the child ends at 0.
  expect([list.GetInnerSize().height, low.y, down(list)]).toEqual([300, 0, 0]);
  list.ScrollTo(0, 80);
  low.y = 50;
  list.FitContent();
  // Now the top is at 300 and the lowest edge at 50, which leaves 250, and the child goes down by
  // 50.
  expect([list.GetInnerSize().height, low.y, down(list)]).toEqual([250, 0, 80]);
});

const item = (width: number, height: number) => {
  const made = new Node();
  made.setContentSize(width, height);
  return made;
};

test('a list lays out what it holds, from the top down', () => {
  const list = new MUIListView(100, 100);
  list.gap = 10;
  list.isCentred = true;
  const items = [item(40, 60), item(60, 80), item(100, 50)];
  items[1].setAnchor(0.5, 0.5);
  for (const one of items) list.addChild(one);
  const places = () => items.map(({ x, y }) => [x, y]);
  // The heights 60, 80 and 50 and two gaps of 10 make 210, so the first item stands at 210 - 60 =
  // 150. The second has its lower edge at 60, but is anchored in its middle, hence 100.
  expect(places()).toEqual([
    [30, 150],
    [50, 100],
    [0, 0],
  ]);
  items[0].visible = false;
  list.RemoveItem(items[2]);
  // A hidden item takes neither height nor gap, yet still counts among the items.
  expect([list.GetInnerSize().height, items[1].y, list.items.length]).toEqual([80, 40, 2]);
});

test('pages are turned by a flick or a long drag, one at a time', () => {
  const pages = new MUIPageView(200, 200);
  scene.addChild(pages);
  for (let i = 0; i < 4; i++) pages.addChild(item(200, 200));
  pages.OnPageTurned((index) => told.push(`page ${index}`));
  // A flick: 15 points every 10 ms turn the page although it has moved only 50. The same distance
  // with a rest, below, springs back.
  swipe(-60, 0, { steps: 4 });
  pass(0.5);
  expect(pages.GetScrollOffset().x).toBe(200);
  swipe(-60, 0, { rest: 200 });
  pass(0.5);
  expect(pages.GetScrollOffset().x).toBe(200);
  swipe(-190, 0, { steps: 4 });
  // No pass comes between these two swipes, so the second catches the page while it is still
  // turning. Page 2 has been told by then, and page 1 follows.
  swipe(190, 0, { rest: 200 });
  pass(0.5);
  expect([pages.GetScrollOffset().x, told]).toEqual([200, ['page 1', 'page 2', 'page 1']]);
  // After a swipe, a touchpad goes on sending movements for a second.
  for (let i = 0; i < 60; i++) {
    events.emit('wheel', { x: 100, y: 100, delta: 20 });
    vi.advanceTimersByTime(16);
  }
  pass(0.5);
  // 60 movements of 20 add up to 1200, or six pages, but count as one swipe and turn one page.
  expect([pages.GetScrollOffset().x, told.at(-1)]).toEqual([400, 'page 2']);
  // After this pause the next movement counts as a new swipe.
  vi.advanceTimersByTime(500);
  events.emit('wheel', { x: 100, y: 100, delta: 1, sideways: -20 });
  pass(0.5);
  expect([pages.GetScrollOffset().x, told.at(-1)]).toEqual([200, 'page 1']);
});

/**
 * Rows are 40 and 60 high in turn, so each pair takes 100 and row 500 begins at 25,000. It counts
 * the cells it had to make and notes each row it was asked to fill.
 */
class Source implements TableSource {
  count = 1000;
  made = 0;
  filled: number[] = [];
  numberOfCellsInTableView = () => this.count;
  tableCellSizeForIndex = (_: MUITableView, index: number) => ({ width: 200, height: index % 2 ? 60 : 40 });
  tableCellTouched = (_: MUITableView, cell: TableCell) => void told.push(`row ${cell.index}`);

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    this.filled.push(index);
    const cell = table.DequeueCell();
    if (cell) return cell;
    this.made++;
    return new TableCell();
  }
}

function table(): { list: MUITableView; source: Source } {
  const source = new Source();
  const list = new MUITableView(200, 200, source);
  scene.addChild(list);
  list.ReloadData();
  return { list, source };
}

/**
 * Sorted, because the order of the children need not be that of the rows.
 */
const shown = (list: MUITableView) => {
  const rows = list.content.children.filter((cell) => cell.visible) as TableCell[];
  return rows.map((cell) => cell.index).sort((a, b) => a - b);
};

test('a table has cells only for the rows in view, and reuses them', () => {
  const { list, source } = table();
  expect(shown(list)).toEqual([0, 1, 2, 3]);
  // Steps of 37 are smaller than the lowest row, so no row is skipped on the way.
  for (let at = 0; at < 40_000; at += 37) list.ScrollTo(0, at);
  list.ScrollTo(0, 25_050);
  expect(shown(list)).toEqual([501, 502, 503, 504, 505]);
  expect(source.made).toBeLessThan(7);
  const { x, y } = list.CellAtIndex(502)!.toWorld(0, 0);
  // It begins at 25,100 and is 40 high; the view's upper edge, at 200, shows 25,050.
  expect([x, y]).toEqual([0, 200 - 50 - 40]);
  source.filled = [];
  list.ScrollTo(0, 25_055);
  // The view now ends at 25,255, still within row 505, and row 501 reaches to 25,100: the same
  // rows are in view, so none is filled again.
  expect(source.filled).toEqual([]);
});

test('a reload keeps the scroll position and the cells, as far as there are rows', () => {
  const { list, source } = table();
  list.ScrollTo(0, 1000);
  const cell = list.CellAtIndex(21);
  list.ReloadData();
  expect(down(list)).toBe(1000);
  expect(list.CellAtIndex(21)).toBe(cell);
  source.count = 5;
  list.ReloadData();
  // Five rows are 240 high, so the view can go down only 40, which just hides row 0.
  expect([shown(list), down(list)]).toEqual([[1, 2, 3, 4], 40]);
  source.count = 0;
  list.ReloadData();
  expect(shown(list)).toEqual([]);
});

test('after a reload each row has the same widget, since a finger may lie on it', () => {
  class Row extends Widget {
    override LoadPanel(): void {}
  }
  const { list, source } = table();
  source.tableCellAtIndex = () => list.DequeueRow(Row) as TableCell;
  list.ReloadData();
  const rows = () => [0, 1, 2, 3].map((index) => list.CellAtIndex(index)!.row);
  const before = rows();
  list.ReloadData();
  expect(rows().every((row, i) => row === before[i])).toBe(true);
});

test('a tap on a row calls the source, a drag does not', () => {
  const { list } = table();
  swipe(0, 0);
  swipe(0, 60, { rest: 200 });
  // Row 1 takes the heights from 100 to 160 in the view, so the finger at 100 touches its lower
  // edge.
  expect(told).toEqual(['row 1']);
  expect(list.CellAtIndex(99)).toBe(null);
});

test('a single row can be refilled, and the list scrolls to any row', () => {
  const { list, source } = table();
  source.filled = [];
  list.UpdateCellAtIndex(2);
  list.UpdateCellAtIndex(500);
  // Row 500 is out of view, so updating it neither fills nor shows anything.
  expect([source.filled, shown(list)]).toEqual([[2], [0, 1, 2, 3]]);
  list.ScrollToIndex(10);
  expect(down(list)).toBe(500);
  list.ScrollToIndex(11, 0, false);
  // Row 11 takes 540 to 600 and is already wholly in view.
  expect(down(list)).toBe(500);
});

test('a horizontal table has its first row at the left', () => {
  const source = new Source();
  source.tableCellSizeForIndex = () => ({ width: 80, height: 100 });
  const list = new MUITableView(200, 100, source, ScrollDirection.Horizontal);
  scene.addChild(list);
  list.ReloadData();
  expect(shown(list)).toEqual([0, 1, 2]);
  swipe(-90, 0, { rest: 200 });
  // The view shows 80 to 280: row 0 ends exactly at its left edge and is out, row 3 begins at 240
  // and is in.
  expect([list.GetScrollOffset().x, shown(list)]).toEqual([80, [1, 2, 3]]);
});
