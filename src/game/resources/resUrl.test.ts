import { expect, test, vi } from 'vitest';
import { Q_item } from '#game/data/bean/items';
import { Q_monster } from '#game/data/bean/monsters';
import { Q_npc } from '#game/data/bean/npcs';
import { Q_skill_public } from '#game/data/bean/skills';
import { ResUrl } from './resUrl';

test('pictures of items, skills, NPCs and monsters have paths by id, or none if there is no picture', () => {
  const Rows = (table: { Get(id: any): unknown }, rows: Record<number, object>) =>
    vi.spyOn(table, 'Get').mockImplementation((id) => rows[id] ?? null);
  Rows(Q_item, { 1: { q_tiny_icon: 74 }, 2: { q_tiny_icon: 0 } });
  Rows(Q_skill_public, { 1: { q_small_ico: 12 }, 2: { q_small_ico: 0 } });
  Rows(Q_npc, {
    1: { q_resources: 1, q_head: '9' },
    2: { q_resources: 2, q_head: '9' },
    3: { q_resources: 3, q_head: '9' },
    4: { q_resources: 3, q_head: null },
  });
  Rows(Q_monster, { 1: { q_head_resid: '5' }, 2: { q_head_resid: null } });
  const Of = (get: (id: number) => string | null) => [1, 2, 3].map(get);
  expect(Of(ResUrl.GetItemIconKey)).toEqual(['itemicon/74.png', null, null]);
  expect(Of(ResUrl.GetSkillIconKey)).toEqual(['other/zhujiemian/btn/skill/12.png', null, null]);
  expect(Of(ResUrl.GetNPCHeadUrl)).toEqual(['monster', 'pet', 'npc'].map((kind) => `res/ui/head/${kind}/9.png`));
  expect([ResUrl.GetNPCHeadUrl(4), ...Of(ResUrl.GetMonsterHeadUrl)]).toEqual([
    '',
    'res/ui/icon/head/monster/5.png',
    '',
    '',
  ]);
  expect(Of(ResUrl.GetPlayerHeadUrl).map((url) => url?.slice(-5))).toEqual(['4.png', '3.png', '3.png']);
});
