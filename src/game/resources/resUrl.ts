import type { Q_title } from '#game/data/bean/appearance';
import { Q_item } from '#game/data/bean/items';
import { Q_monster } from '#game/data/bean/monsters';
import { Q_npc } from '#game/data/bean/npcs';
import { Q_skill_public } from '#game/data/bean/skills';

const npcHeads: Record<number, string> = { 1: 'monster', 2: 'pet' };

/** The pictures that show things of the game: frames of the icon atlas, of other atlases, or files, by ids. */
export const ResUrl = {
  /** The address of a picture that a table names. Without a name it is empty: controls then show no picture. */
  GetPictureUrl: (folder: string, name: string | number | null | undefined): string =>
    name ? `${folder}${name}.png` : '',

  ICON_TYPE_ITEM: 0,
  ICON_TYPE_SKILL: 1,
  ITEM_SIZE_28: 28,
  ITEM_SIZE_46: 46,
  ITEM_SIZE_60: 60,
  DEFAULT_HEAD_URL: 'public/image/default_head/90.png',
  DISGUISE_HEAD_URL: 'other/ziyuanxian/yirongtouxiang/',

  /** Null for an item without an icon of its own; one size serves all. */
  GetItemIconKey(itemId: number, _size?: number): string | null {
    const icon = Q_item.Get(itemId)?.q_tiny_icon;
    return icon ? `itemicon/${icon}.png` : null;
  },

  GetDefaultItemUrl: (_size?: number): string => 'public/image/00000/60.jpg',

  GetSkillIconKey(skillId: number): string | null {
    const icon = Q_skill_public.Get(skillId)?.q_small_ico;
    return icon ? `other/zhujiemian/btn/skill/${icon}.png` : null;
  },

  GetPlayerHeadUrl: (job: number): string => `other/zhujiemian/image/new/touxiangkuang/${job === 1 ? 4 : 3}.png`,

  GetDisguiseHeadUrl: (resId: number | string): string => `${ResUrl.DISGUISE_HEAD_URL}${resId}.png`,

  GetTitleUrl: ({ q_art }: Q_title): string => ResUrl.GetPictureUrl('other/zhujiemian/chenghao/', q_art),

  GetNPCHeadUrl(npcId: number): string {
    const npc = Q_npc.Get(npcId);
    return npc ? ResUrl.GetPictureUrl(`res/ui/head/${npcHeads[npc.q_resources] ?? 'npc'}/`, npc.q_head) : '';
  },

  GetMonsterHeadUrl: (monsterId: number): string =>
    ResUrl.GetPictureUrl('res/ui/icon/head/monster/', Q_monster.Get(monsterId)?.q_head_resid),
};
