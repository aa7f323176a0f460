import { parseSync } from 'vite';
import { expect, test } from 'vitest';
import { MemberCheck, membersUsedIn } from './members.ts';

const paths = ['src/game/module/task/taskModMgr.ts', 'src/game/base/scene/sceneObjectMgr.ts'];

/** Returns the members that are reported when `from` has the code. */
function faultsOf(code: string, from = 'src/game/module/shop/shopPanelExt.ts'): string[] {
  const check = new MemberCheck(paths);
  const uses = membersUsedIn(parseSync(from, code).program);
  return uses.filter((use) => check.faultOf(from, use)).map(({ name }) => name);
}

test.each([
  ['Mgr.task._list.length', ['_list']],
  ['Mgr.task!._list', ['_list']],
  ['const { _list } = Mgr.task', ['_list']],
  ['const { task } = Mgr; task._list', ['_list']],
  ['const quests = Mgr.task; quests.count = 1', ['count']],
  ['Mgr.task.count++', ['count']],
  ['Mgr.sceneObj.size = 0', ['size']],
  ['Mgr.task.count', []],
  ['Mgr.task.panel.count = 1', []],
  ['this._list = Mgr.task.list', []],
  ['Mgr.task._taskTrackPanel', []],
  ['Mgr.task._taskTrackPanel = null', ['_taskTrackPanel']],
])('%s reports %j outside the feature', (code, names) => {
  expect(faultsOf(code)).toEqual(names);
  expect(faultsOf(code, 'src/game/module/task/npc/talk.ts').filter((name) => name !== 'size')).toEqual([]);
});

test('an exception counts as unused until a module outside the feature needs it', () => {
  const check = new MemberCheck(paths);
  const [use] = membersUsedIn(parseSync('a.ts', 'Mgr.task._taskTrackPanel').program);
  check.faultOf('src/game/module/task/a.ts', use);
  expect(check.unused).toContain('task._taskTrackPanel');
  check.faultOf('src/game/module/shop/a.ts', use);
  expect(check.unused).not.toContain('task._taskTrackPanel');
});
