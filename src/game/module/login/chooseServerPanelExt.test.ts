import '#platform/headless';
import { expect, test } from 'vitest';
import { GameConfig, type ServerRecord } from '../../../gameConfig';
import { ChooseServerPanelExt } from './chooseServerPanelExt';
import { StateMark } from './serverListExt';

test.each([
  [{}, 3],
  [{ OPENDAYS: 0 }, 3],
  [{ OPENDAYS: 7 }, 1],
  [{ OPENDAYS: 8 }, 3],
  [{ OPENDAYS: 1, STATE: 2 }, 4],
])('a server with %o has mark %i', (record, mark) => {
  expect(StateMark(record as ServerRecord)).toBe(`other/denglu/image/point/dian${mark}.png`);
});

test("one's own servers are those of one's roles, two to a row in the one list and four in the other", () => {
  const panel = new ChooseServerPanelExt();
  const { OWN, RECOMMAND } = ChooseServerPanelExt.TYPE;
  Object.assign(panel, { table: { ReloadData() {} } });
  const list = [1, 2, 3, 4, 5].map((SERVER_ID) => ({ SERVER_ID }) as ServerRecord);
  const Shown = (selectedType: number) => {
    panel.selectedType = selectedType;
    panel.UpdateSever(list);
    return [panel.data.map(({ SERVER_ID }) => SERVER_ID), panel.numberOfCellsInTableView()];
  };
  GameConfig.roleData = null;
  expect([Shown(RECOMMAND), Shown(OWN)]).toEqual([
    [[1, 2, 3, 4, 5], 3],
    [[], 0],
  ]);
  GameConfig.roleData = ['3', 9, 1, 3, 2, 1].map((serverId) => ({ serverId }) as never);
  expect(Shown(OWN)).toEqual([[3, 1, 3, 2, 1], 2]);
});
