import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { Q_role_random_name } from '#game/data/bean/screens';
import { Mgr } from '#game/main/mgr';
import { CreateRolePanelExt } from './createRolePanelExt';

test('a random name has a surname and two given names, also if the list of names comes late', () => {
  const rows = [
    { q_type: 3, q_value: '云' },
    { q_type: 1, q_value: '慕容' },
    { q_type: 2, q_value: '晚' },
  ];
  const GetList = vi.spyOn(Q_role_random_name, 'GetList').mockReturnValue([]);
  const panel = new CreateRolePanelExt();
  const SetText = vi.fn();
  patch(panel, { edit1: { SetText } });
  panel.DrawName();
  GetList.mockReturnValue(rows as never);
  panel.DrawName();
  expect(SetText.mock.calls).toEqual([[''], ['慕容晚云']]);
});

test('a name that is too short isn’t sent, and a valid one only once, even if the button is pressed again', () => {
  const sendCreateRequest = vi.fn(() => patch(Mgr.login, { j_createRole: true }));
  const notice = vi.fn();
  patch(Mgr, { login: { SendReqCreateCharacterMessage: sendCreateRequest }, tips: { ShowNotice: notice } });
  const panel = new CreateRolePanelExt();
  for (const name of ['云', '晚云', '晚云']) {
    patch(panel, { edit1: { GetText: () => name } });
    panel.Create();
  }
  expect([notice.mock.calls, sendCreateRequest.mock.calls]).toEqual([[['名字长度不正确']], [[1, '晚云']]]);
});
