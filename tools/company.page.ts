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

const itemNameIn = ({ gridData }: MUIGrid): string =>
  Q_item.Get((gridData as { itemModelId?: number } | null)?.itemModelId ?? 0)?.q_name ?? '';

/** Finds the uppermost visible text that contains these words, or the cell with the item of that name. */
function findByText(text: string, node: Node | null = director.scene): Node | undefined {
  if (!node?.visible || node.opacity === 0) return undefined;
  for (const child of node.children.toReversed()) {
    const found = findByText(text, child);
    if (found) return found;
  }
  const ownText = node instanceof Text ? node.text : node instanceof MUIGrid ? itemNameIn(node) : '';
  return ownText.includes(text) ? node : undefined;
}

/** Finds a control in the row that shows a player's name. */
function findInRowOf(name: string, controlName: string): Node | undefined {
  let node = findByText(name) as (Node & Record<string, Node>) | null | undefined;
  while (node && !node[controlName]) node = node.parent as typeof node;
  return node?.[controlName];
}

/** Finds a control by its name in a window (`Panel`), or in the page that it shows (`Panel.page`). */
function findControl(windowPath: string, controlName: string): Node | undefined {
  const [panel, page] = windowPath.split('.');
  const window = Mgr.uiMgr.GetPanelByType<any>(panel);
  return (page ? window?.[page] : window)?.[controlName];
}

const company = {
  /** Opens a window directly. On a busy machine its button may disappear before the tap. */
  openWindow: (name: string) => void Mgr.uiMgr.ShowPanelByType(name),

  closeWindow: (name: string) => Mgr.uiMgr.HidePanelByType(name),

  /** Walks to a neighbouring map, as after a tap on the world map. */
  walkTo(mapId: number) {
    const exit = Mgr.sceneMap.GetTranferListByMapId(Mgr.sceneMap.nMapId).find((row) => row.q_tran_to_map === mapId)!;
    Mgr.map.GoTo(mapId, { x: exit.q_tran_to_x, y: exit.q_tran_to_y });
  },

  /** True if no quest leads the player away. */
  isResting: () => !Mgr.task.waitTaskId && !Mgr.mainPlayer!.IsMoving(),

  /** Returns the point of a player's figure to click on, or null if the figure isn't visible. */
  figurePointOf(name: string) {
    const figure = Mgr.sceneObj.aPlayerList.find(({ sBaseName }) => sBaseName === name);
    return figure ? play.bodyPointOf(figure) : null;
  },

  isFollowingBoss: (bossId: number) => Mgr.monster.IsFollowed(bossId),

  /** Returns the point of the button that closes an open red packet, or null. */
  redPacketCloseButton() {
    const button = findControl('RedPacketInfoExt', 'btnClose');
    return button?.isVisibleInScene ? play.centerOf(button) : null;
  },

  openLobby: () => Mgr.crossteam.RequestZoneListData(),

  /**
   * Returns the point to click on for a text, for `@name` (that player's portrait), `Panel.control`,
   * `Panel.page.control` or `name.control` (in the row of that player). Null if it isn't visible.
   */
  findClickPoint(description: string) {
    // An open dialog has to be answered first.
    if (road.answerButton()) return null;
    const [, container, controlName] = /^(.+)\.(\w+)$/.exec(description) ?? [];
    const node: Node | undefined = controlName
      ? /^\w+(\.page)?$/.test(container)
        ? findControl(container, controlName)
        : findInRowOf(container, controlName)
      : description.startsWith('@')
        ? findInRowOf(description.slice(1), 'imgHead')
        : findByText(description);
    return node?.isVisibleInScene ? play.centerOf(node) : null;
  },
};
export type Company = typeof company;
Object.assign(window, { company });
