import { MUILabel } from '#engine/ui/base/label';
import { view } from '#engine/ui/base/view';

export class MiniMapPanel extends view('activities/minimappanel', {
  labMap: MUILabel,
  labPos: MUILabel,
}) {}
