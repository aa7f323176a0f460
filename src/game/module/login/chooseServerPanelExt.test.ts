import '#platform/headless';
import { expect, test } from 'vitest';
import { GameConfig, type ServerRecord } from '../../../gameConfig';
import { ChooseServerPanelExt } from './chooseServerPanelExt';
import { StateDotUrl } from './serverListExt';

test.each([
  [{}, 3],
  [{ OPENDAYS: 0 }, 3],
  [{ OPENDAYS: 7 }, 1],
  [{ OPENDAYS: 8 }, 3],
  [{ OPENDAYS: 1, STATE: 2 }, 4],
])('a server with %o is shown with dot %i', (record, dotNumber) => {
  expect(StateDotUrl(record as ServerRecord)).toBe(`other/denglu/image/point/dian${dotNumber}.png`);
});

test('the own servers are those with a role, four to a row; the list of all has two to a row', () => {
  const panel = new ChooseServerPanelExt();
  const { OWN, RECOMMAND } = ChooseServerPanelExt.TYPE;
  // biome-ignore lint/plugin: adds members
  Object.assign(panel, { table: { ReloadData() {} } });
  const list = [1, 2, 3, 4, 5].map((SERVER_ID) => ({ SERVER_ID }) as ServerRecord);
  const ShownServers = (selectedType: number) => {
    panel.selectedType = selectedType;
    panel.UpdateSever(list);
    return [panel.data.map(({ SERVER_ID }) => SERVER_ID), panel.numberOfCellsInTableView()];
  };
  GameConfig.roleData = null;
  expect([ShownServers(RECOMMAND), ShownServers(OWN)]).toEqual([
    [[1, 2, 3, 4, 5], 3],
    [[], 0],
  ]);
  GameConfig.roleData = ['3', 9, 1, 3, 2, 1].map((serverId) => ({ serverId }) as never);
  expect(ShownServers(OWN)).toEqual([[3, 1, 3, 2, 1], 2]);
});
