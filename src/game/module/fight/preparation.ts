/*
 * Requests the animations for a skill or a death ahead of their use. For a skill, its table row
 * and the player's profession give the paths of the body's motion, the skill's own effects and the
 * common hits. For a death, the fall, the risen figure and a panel's resources are requested,
 * unless that panel is already in the resource map.
 */
import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { UIRes } from '#engine/ui/base/uiRes';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { SceneObjUtil } from '#game/base/scene/sceneObjUtil';
import { Q_skill_public } from '#game/data/bean/skills';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { PicturesOf } from './skillPatterns';

const hits = ['1/stand', '3/stand', '4/stand'];

/** A first blow shouldn't have to wait for its pictures. */
export function PrepareSkill(mid: number): void {
  const player = Mgr.mainPlayer;
  const row = Q_skill_public.Get(mid);
  // An attack id of 0 ends it here too, as does a skill without a row.
  if (!player || !row?.q_attack_id) return;
  const { job } = Mgr.player.mainPlayer;
  const { q_attack_id: attack, q_use_effect: pattern } = row;
  // The action names both a folder and the file in it: "stand" gives folder/stand/stand.
  const Load = (folder: string, action: string) =>
    LoadMgr.LoadAnimation(`${folder}/${action}/${action}`, player, LoadPriority_Preload);
  const LoadEffects = (type: number, pictures: readonly string[]) => {
    for (const [effect, action] of pictures.map((picture) => picture.split('/')))
      Load(EffectUtil.GetEffectUrl(type, effect), action);
  };
  Load(player.sBodyResUrl!, attack === 1 ? 'attack' : `attack${attack}`);
  // Profession 2 with attack 3 loads 1203/stand5.
  LoadEffects(EffectUtil.ENUM_TYPE_UER, [`${1000 + job * 100 + attack}/stand5`, ...PicturesOf(pattern ?? '', job)]);
  LoadEffects(EffectUtil.ENUM_TYPE_HIT, hits);
}

/** He who has fallen stands there again in dark clothes, whatever he wears. */
export const RisingBody = (): number => (Mgr.player.mainPlayer.job === 2 ? 2001 : 1002);

/** Who may fall soon should see how, and what helps him up. */
export function PrepareDeath(): void {
  const player = Mgr.mainPlayer!;
  // This skips the two animations too, not just the panel's resources.
  if (UIRes.uiResPanelMap.has('other/siwangfuhuo')) return;
  LoadMgr.LoadAnimation(`${player.sBodyResUrl}/death/death`, player, LoadPriority_Preload);
  LoadMgr.LoadAnimation(
    `${SceneObjUtil.GetUIModelUrl(RisingBody(), EnumResline.PLAYER)}/stand/stand`,
    player,
    LoadPriority_Preload,
  );
  UIRes.LoadOtherRes('other/siwangfuhuo');
}
