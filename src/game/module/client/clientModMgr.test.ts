import { beforeEach, expect, test, vi } from 'vitest';
import { BinStream } from '#engine/net/binStream';
import { Mgr } from '#game/main/mgr';
import { MonsterModMgr } from '#game/module/monster/monsterModMgr';
import { patch } from '../../../../test/patch.ts';
import { CustomTaginfo, type ReqClientCustomTagSetMessage, ResClientCustomTagMessage } from './clientMessages';
import { ClientModMgr } from './clientModMgr';

const Send = vi.fn();
const client = new ClientModMgr();

beforeEach(() => {
  patch(Mgr, { monster: new MonsterModMgr(), msgMgr: { Send } });
});

/** Lets the manager receive the tags as the server sends them. */
function receiveTags(tags: Record<string, string>): void {
  const infos = Object.entries(tags).map(([key, value]) => patch(new CustomTaginfo(), { key, value }));
  const stream = new BinStream();
  patch(new ResClientCustomTagMessage(), { CustomTaginfos: infos }).writing(stream);
  stream.Rewind();
  const message = new ResClientCustomTagMessage();
  message.reading(stream);
  client.RecvResClientCustomTagMessage(message);
}

test('followed bosses are restored: the list of the world replaces the old one, those of the valley are added', () => {
  receiveTags({ shijieBoss: '3,5', erenguv4: '7', erenguv10: '9', futureTag: 'x' });
  receiveTags({ shijieBoss: '', erenguv4: '8' });
  const { careList, erenguV4BossList, erenguV10BossList } = Mgr.monster;
  expect(careList).toEqual([]);
  expect([erenguV4BossList.Keys(), erenguV10BossList.Keys()]).toEqual([['7', '8'], ['9']]);
});

test('the next role doesn’t follow the bosses of the last one', () => {
  receiveTags({ shijieBoss: '3', erenguv4: '7' });
  Mgr.monster.Reset();
  const { careList, erenguV4BossList } = Mgr.monster;
  expect([careList, erenguV4BossList.Size()]).toEqual([null, 0]);
});

test('a number is sent as text', () => {
  client.SendCustomMsg('erenguv4', 12);
  const [message] = Send.mock.lastCall as [ReqClientCustomTagSetMessage];
  expect([message.getId(), message.customTaginfo.key, message.customTaginfo.value]).toEqual([301201, 'erenguv4', '12']);
});
