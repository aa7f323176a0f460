import { Q_item } from '#game/data/bean/items';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { DuanzaoPanelExt } from '#game/module/refining/duanzaoPanelExt';
import type { QianhuaMainExt } from '#game/module/refining/qianhuaMainExt';
import './marks.page';

const page = (): QianhuaMainExt =>
  Mgr.uiMgr.GetPanelByType<DuanzaoPanelExt>('DuanzaoPanelExt')!.GetPage<QianhuaMainExt>(0)!;

const forge = {
  /** The table of a game that has been running for years. */
  fillItems(count: number): void {
    const items = Q_item.GetList();
    const [first] = items;
    while (items.length < count) items.push(first);
  },
  /** Milliseconds for all red dots of the forge after something has changed. */
  timeMarks(rounds: number): number {
    const start = performance.now();
    for (let i = 0; i < rounds; i++) {
      GameEventMgr.DispatchEvent(EnumEventType.GAME_GOODS_CHANGED);
      for (const mark of Mgr.refining.pageMarks.values()) void mark.count;
    }
    return (performance.now() - start) / rounds;
  },
  open: (): void => void Mgr.uiMgr.ShowPanelByType('DuanzaoPanelExt'),
  /** The run ends by itself now and then. */
  strikeOn(): void {
    if (page().autoUp) return;
    page()._ChangeAutoUpState(true);
    page().SendEquipStrengh();
  },
};
export type Forge = typeof forge;
Object.assign(window, { forge });
