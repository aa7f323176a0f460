import { Q_item } from '#game/data/bean/items';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import type { DuanzaoPanelExt } from '#game/module/refining/duanzaoPanelExt';
import type { QianhuaMainExt } from '#game/module/refining/qianhuaMainExt';
import './frameTimer.page';

const strengtheningPage = (): QianhuaMainExt =>
  Mgr.uiMgr.GetPanelByType<DuanzaoPanelExt>('DuanzaoPanelExt')!.GetPage<QianhuaMainExt>(0)!;

const forge = {
  /** Fills the table of items up to this number of rows, as many as years of updates may bring. */
  fillItems(count: number): void {
    const items = Q_item.GetList();
    const [first] = items;
    while (items.length < count) items.push(first);
  },
  /** Milliseconds to count all red dots of the forge after a change. */
  measureRedDotsMs(rounds: number): number {
    const start = performance.now();
    for (let i = 0; i < rounds; i++) {
      GameEventMgr.DispatchEvent(EnumEventType.GAME_GOODS_CHANGED);
      for (const redDot of Mgr.refining.pageMarks.values()) void redDot.count;
    }
    return (performance.now() - start) / rounds;
  },
  /** Opens the forge, without the cues of new functions: these would open other windows during the measurement. */
  openWindow(): void {
    Mgr.tips.cues.Withdraw('function');
    Mgr.uiMgr.ShowPanelByType('DuanzaoPanelExt');
  },
  /** Starts automatic strengthening again if it has ended, as it does after a success at a high level. */
  ensureStrengthening(): void {
    if (strengtheningPage().autoUp) return;
    strengtheningPage()._ChangeAutoUpState(true);
    strengtheningPage().SendEquipStrengh();
  },
};
export type Forge = typeof forge;
Object.assign(window, { forge });
