import type { MUIPanel } from '#engine/ui/base/panel';
import type { Widget } from '#engine/ui/base/widget';
import type { ActivityVo } from './activityVo';

/** What one tab of the activities' window shows. */
export interface ActivityPage extends Widget, Partial<Pick<MUIPanel, 'Shown' | 'Hidden' | 'SetSoundName'>> {
  /** With `isOpen` the page is new; otherwise it may stay where it is. */
  SetActivityList(list: readonly ActivityVo[], isOpen: boolean): void;
  UpdateSingleActivity?(activity: ActivityVo): void;
}
