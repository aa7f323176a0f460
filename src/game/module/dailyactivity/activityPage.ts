import type { MUIPanel } from '#engine/ui/base/panel';
import type { MUITableView } from '#engine/ui/base/tableView';
import type { Widget } from '#engine/ui/base/widget';
import { ActivityStatus } from '#game/ways/activityKinds';
import type { ActivityVo } from './activityVo';

/** Scrolls to the first reward that can be claimed: it is why the player has seen a red dot. */
export function ScrollToReady(list: MUITableView, rows: readonly { status: number }[]): void {
  const readyIndex = rows.findIndex(({ status }) => status === ActivityStatus.READY);
  list.ScrollToIndex(readyIndex, 0, false);
}

/** A page of the promotion window. */
export interface ActivityPage
  extends Widget,
    Partial<Pick<MUIPanel, 'Shown' | 'Hidden' | 'UpdateFromServer' | 'SetSoundName'>> {
  /** `isOpen`: the page has just been opened. Otherwise it needn't scroll. */
  SetActivityList(list: readonly ActivityVo[], isOpen: boolean): void;
  UpdateSingleActivity?(activity: ActivityVo): void;
}
