import { Q_item } from '#game/data/bean/items';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { DuanzaoPanelExt } from '#game/module/refining/duanzaoPanelExt';
import type { QianhuaMainExt } from '#game/module/refining/qianhuaMainExt';
import './marks.page';

const page = (): QianhuaMainExt =>
  Mgr.uiMgr.GetPanelByType<DuanzaoPanelExt>('DuanzaoPanelExt')!.GetPage<QianhuaMainExt>(0)!;

const forge = {
  /** Fills the table of items as after years of updates. */
  fillItems(count: number): void {
    const items = Q_item.GetList();
    const [first] = items;
    while (items.length < count) items.push(first);
  },
  /** Milliseconds to count all red dots of the forge after a change. */
  timeMarks(rounds: number): number {
    const start = performance.now();
    for (let i = 0; i < rounds; i++) {
      GameEventMgr.DispatchEvent(EnumEventType.GAME_GOODS_CHANGED);
      for (const mark of Mgr.refining.pageMarks.values()) void mark.count;
    }
    return (performance.now() - start) / rounds;
  },
  open: (): void => void Mgr.uiMgr.ShowPanelByType('DuanzaoPanelExt'),
  /** Automatic strengthening ends by itself now and then, so it is started again. */
  strikeOn(): void {
    if (page().autoUp) return;
    page()._ChangeAutoUpState(true);
    page().SendEquipStrengh();
  },
};
export type Forge = typeof forge;
Object.assign(window, { forge });
