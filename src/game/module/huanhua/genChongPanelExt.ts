import { HuanhuaType } from '#game/data/huanhuaType';
import { GenChongPanel } from '#game/ui/huanhua';
import { GenChongFrameExt } from './genChongFrameExt';
import { LooksWindow } from './looksWindow';

const kind = { type: HuanhuaType.TYPE_PET, scale: 1, y: 0, titles: ['休息', '跟随'] } as const;

/** The window of pets (灵宠). */
export class GenChongPanelExt extends LooksWindow(GenChongPanel, GenChongFrameExt, kind) {}
