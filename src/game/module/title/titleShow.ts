import { UIPicture } from '#engine/ui/base/uiPicture';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { SkillEffect } from '#game/base/effect/skillEffect';
import type { Q_title } from '#game/data/bean/appearance';
import type { Node } from '#platform/node';

const isEffect = 1;

export const IsMoving = ({ q_art_type }: Q_title): boolean => q_art_type === isEffect;

/** A title as it is worn: a picture, or an effect that plays until it is dropped. */
export function ShowTitle(row: Q_title): Node {
  if (IsMoving(row)) return EffectUtil.GetShowEffect(row.q_art ?? '', EffectUtil.ENUM_TYPE_UI, true, -1);
  const picture = new UIPicture();
  picture.setAnchor(0.5, 0.5);
  picture.SetUrl(`other/zhujiemian/chenghao/${row.q_art}.png`);
  return picture;
}

export function DropTitle(show: Node | null): null {
  if (show instanceof SkillEffect) SkillEffect.Delete(show);
  else show?.destroy();
  return null;
}
