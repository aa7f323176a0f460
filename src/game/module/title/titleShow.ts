import { UIPicture } from '#engine/ui/base/uiPicture';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { SkillEffect } from '#game/base/effect/skillEffect';
import type { Q_title } from '#game/data/bean/appearance';
import { ResUrl } from '#game/resources/resUrl';
import type { Node } from '#platform/node';

const effectArtType = 1;

export const IsAnimatedTitle = ({ q_art_type }: Q_title): boolean => q_art_type === effectArtType;

/** Creates a title as players wear it: a picture, or an effect that plays until `RemoveTitle` is called. */
export function CreateTitle(row: Q_title): Node {
  if (IsAnimatedTitle(row)) return EffectUtil.GetShowEffect(row.q_art ?? '', EffectUtil.ENUM_TYPE_UI, true, -1);
  const picture = new UIPicture();
  picture.setAnchor(0.5, 0.5);
  picture.SetUrl(ResUrl.GetTitleUrl(row));
  return picture;
}

/** Removes a title that `CreateTitle` has created. Returns null, for the caller's field. */
export function RemoveTitle(title: Node | null): null {
  if (title instanceof SkillEffect) SkillEffect.Delete(title);
  else title?.destroy();
  return null;
}
