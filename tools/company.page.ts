import { MUIGrid } from '#engine/ui/base/grid';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { director } from '#platform/director';
import type { Node } from '#platform/node';
import { Text } from '#platform/text';
import type { Play } from '../test/play.page';
import type { Road } from './road.page';
import './road.page';
import '../test/play.page';

declare const play: Play;
declare const road: Road;

const nameIn = ({ gridData }: MUIGrid): string =>
  Q_item.Get((gridData as { itemModelId?: number } | null)?.itemModelId ?? 0)?.q_name ?? '';

/** What bears these words, or the cell with the thing of that name; what is drawn last lies on top. */
function called(words: string, node: Node | null = director.scene): Node | undefined {
  if (!node?.visible || node.opacity === 0) return undefined;
  for (const child of node.children.toReversed()) {
    const found = called(words, child);
    if (found) return found;
  }
  const own = node instanceof Text ? node.text : node instanceof MUIGrid ? nameIn(node) : '';
  return own.includes(words) ? node : undefined;
}

/** A part of the row that bears somebody's name. */
function beside(name: string, part: string): Node | undefined {
  let node = called(name) as (Node & Record<string, Node>) | null | undefined;
  while (node && !node[part]) node = node.parent as typeof node;
  return node?.[part];
}

/** Of a window, or of the page that it shows. */
function partOf(place: string, part: string): Node | undefined {
  const [panel, page] = place.split('.');
  const window = Mgr.uiMgr.GetPanelByType<any>(panel);
  return (page ? window?.[page] : window)?.[part];
}

const company = {
  /** The way there folds away before a busy machine has pressed it. */
  open: (name: string) => void Mgr.uiMgr.ShowPanelByType(name),

  close: (name: string) => Mgr.uiMgr.HidePanelByType(name),

  /** On foot, to a neighbouring map. */
  go(map: number) {
    const gate = Mgr.sceneMap.GetTranferListByMapId(Mgr.sceneMap.nMapId).find((row) => row.q_tran_to_map === map)!;
    Mgr.mainPlayer!.oCtrlAutoPath!.MoveByCrossMap(map, { x: gate.q_tran_to_x, y: gate.q_tran_to_y });
  },

  /** Where somebody stands, as far as he is seen. */
  body(name: string) {
    const one = Mgr.sceneObj.aPlayerList.find(({ sBaseName }) => sBaseName === name);
    return one ? play.bodyPointOf(one) : null;
  },

  follows: (boss: number) => Mgr.monster.IsFollowed(boss),

  lobby: () => Mgr.crossteam.RequestZoneListData(),

  /** By what can be read; `@name` is a head, `Panel.part` or `Panel.page.part` what has no words, `name.part` what stands beside a name. */
  find(what: string) {
    // Whatever the game has to say is answered first.
    if (road.question()) return null;
    const [, place, part] = /^(.+)\.(\w+)$/.exec(what) ?? [];
    const node: Node | undefined = part
      ? /^\w+(\.page)?$/.test(place)
        ? partOf(place, part)
        : beside(place, part)
      : what.startsWith('@')
        ? beside(what.slice(1), 'imgHead')
        : called(what);
    return node?.isVisibleInScene && play.centerOf(node);
  },
};
export type Company = typeof company;
Object.assign(window, { company });
