import type { MUIPanel } from '#engine/ui/base/panel';
import type { MUITableView } from '#engine/ui/base/tableView';
import type { Widget } from '#engine/ui/base/widget';
import { ActivityStatus } from '#game/ways/activityKinds';
import type { ActivityVo } from './activityVo';

/** The dot that has led here means a row, wherever that stands in its list. */
export function RevealReady(list: MUITableView, rows: readonly { status: number }[]): void {
  const ready = rows.findIndex(({ status }) => status === ActivityStatus.READY);
  list.ScrollToIndex(ready, 0, false);
}

/** What one tab of the activities' window shows. */
export interface ActivityPage extends Widget, Partial<Pick<MUIPanel, 'Shown' | 'Hidden' | 'SetSoundName'>> {
  /** With `isOpen` the page is new; otherwise it may stay where it is. */
  SetActivityList(list: readonly ActivityVo[], isOpen: boolean): void;
  UpdateSingleActivity?(activity: ActivityVo): void;
}
