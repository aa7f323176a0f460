/*
 * Requests animations ahead of need, so that the first use of a skill or the player's death
 * doesn't wait for them. The paths are rebuilt by the same rules as when the effects are shown.
 */
import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { UIRes } from '#engine/ui/base/uiRes';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { UIModel } from '#game/base/effect/uiModel';
import { Q_skill_public } from '#game/data/bean/skills';
import { EnumResline } from '#game/data/enumResline';
import type { WindowFigure } from '#game/data/windowFigures';
import { Mgr } from '#game/main/mgr';
import { AnimationsOf } from './skillPatterns';

/**
 * These ids match the results of GetSkillEffectId. An id added there but not here would load at
 * its first hit.
 */
const hitAnimations = ['1/stand', '3/stand', '4/stand'];

/** Loads a skill's animations, so that its first use doesn't wait for them. */
export function LoadSkillAnimations(mid: number): void {
  const player = Mgr.mainPlayer;
  const row = Q_skill_public.Get(mid);
  if (!player || !row?.q_attack_id) return;
  const { job } = Mgr.player.mainPlayer;
  const { q_attack_id: attack, q_use_effect: pattern } = row;
  const LoadAction = (folder: string, action: string) =>
    LoadMgr.LoadAnimation(`${folder}/${action}/${action}`, player, LoadPriority_Preload);
  const LoadEffects = (type: number, pictures: readonly string[]) => {
    // Each picture is an effect and an action: '1203/stand5' loads stand5 from the folder of
    // effect 1203.
    for (const [effect, action] of pictures.map((picture) => picture.split('/')))
      LoadAction(EffectUtil.GetEffectUrl(type, effect), action);
  };
  // The first attack has no number: attack 1 is 'attack', attack 3 is 'attack3'.
  player.PreloadActions([attack === 1 ? 'attack' : `attack${attack}`]);
  LoadEffects(EffectUtil.ENUM_TYPE_UER, [`${1000 + job * 100 + attack}/stand5`, ...AnimationsOf(pattern ?? '', job)]);
  LoadEffects(EffectUtil.ENUM_TYPE_HIT, hitAnimations);
}

/** Returns the figure that the revival window shows. */
export const DefeatedFigure = (): WindowFigure => (Mgr.player.mainPlayer.job === 2 ? 'defeatedWoman' : 'defeatedMan');

/** Loads the animations of death and revival when the player's HP is low. */
export function LoadDeathAnimations(): void {
  const player = Mgr.mainPlayer!;
  // If PreloadActions returns false, the figure and the pictures of the revival window aren't
  // requested either.
  if (!player.PreloadActions(['death'])) return;
  UIModel.Preload(DefeatedFigure(), EnumResline.PLAYER, player);
  if (!UIRes.uiResPanelMap.has('other/siwangfuhuo')) UIRes.LoadOtherRes('other/siwangfuhuo');
}
