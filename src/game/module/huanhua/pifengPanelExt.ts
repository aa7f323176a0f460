import { HuanhuaType } from '#game/data/huanhuaType';
import { PifengPanel } from '#game/ui/huanhua';
import { LooksWindow } from './looksWindow';
import { PifengFrameExt } from './pifengFrameExt';

const kind = { type: HuanhuaType.TYPE_CLOAK, scale: 1.3, y: -140, titles: ['取消', '幻化'] } as const;

/** The window of cloaks (披风). */
export class PifengPanelExt extends LooksWindow(PifengPanel, PifengFrameExt, kind) {}
