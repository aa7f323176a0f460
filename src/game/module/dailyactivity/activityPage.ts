import type { MUIPanel } from '#engine/ui/base/panel';
import type { ActivityVo } from './activityVo';

/** What one tab of the activities' window shows. */
export interface ActivityPage extends MUIPanel {
  /** With `isOpen` the page is new; otherwise it may stay where it is. */
  SetActivityList(list: readonly ActivityVo[], isOpen: boolean): void;
  UpdateSingleActivity?(activity: ActivityVo): void;
}
