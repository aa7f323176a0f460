import type { MUIPanel } from '#engine/ui/base/panel';
import { MUIPanelModelType, PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';

// Functions that tell when the client may start something for the player, and which windows prevent it.

/** Large animations open by themselves and cover the map. */
const largeAnimations = ['NewFuncCueExt', 'NewFuncCue1Ext', 'NewSkillCueExt', 'AwardZhanshiExt'];
/** Windows that don't interrupt what the player is doing. */
const passingWindows = [
  'TaskNpcTalkMainExt',
  'FubenTimeCueExt',
  'FubenWinExt',
  'FubenDefeatedExt',
  'ExpFubenWinExt',
  'FuhuoPanelExt',
  'DengLuPanelExt',
];
/** In square points. Smaller panels are strips and menus. */
const minWindowArea = 120_000;

export const IsLargeAnimation = (panel: MUIPanel): boolean => largeAnimations.includes(panel.PanelName());

/** True for large animations, and for windows that the player reads: dialogs, and those over a blurred map. */
export const BlocksWalking = (panel: MUIPanel): boolean =>
  IsLargeAnimation(panel) ||
  ((panel.showLayerType === PanelLayer.POP || panel.modelPanelType === MUIPanelModelType.BLUR) &&
    panel.uiWidth * panel.uiHeight >= minWindowArea &&
    !passingWindows.includes(panel.PanelName()));

export const IsReadingWindow = (): boolean => Mgr.uiMgr.VisibleWindows().some(BlocksWalking);

/** False for newcomers, who tap each step of the main quest. */
export const HasAutoQuest = (): boolean =>
  BtnGroupUtil.CheckOpenFunctionCondition(BtnGroupUtil.M_SHORTCUT2, BtnGroupUtil.SHORT2_HOOK);

/** True while the player gathers or talks. */
export const IsInteracting = (): boolean =>
  Mgr.npc.isCollection || Mgr.npc.isAnswerExpected || Mgr.uiMgr.IsPanelShowByName('TaskNpcTalkMainExt');

/** True while the player walks, fights, gathers or talks. */
export const IsBusy = (): boolean =>
  Mgr.mainPlayer!.IsMoving() ||
  Mgr.player.isAutoFight ||
  Mgr.player.isAutoFightRequested ||
  !!Mgr.mainPlayer!.oCtrlAutoFight?.nAutoAttackGID ||
  IsInteracting();

/**
 * True if the player stands on a map, can walk, and reads nothing, not even what was gained offline. All that starts by
 * itself asks this first.
 */
export const IsFree = (): boolean =>
  !Mgr.sceneMap.bChangingState &&
  !!Mgr.sceneAction.oCtrlObject &&
  !!Mgr.mainPlayer?.IsCanDoRun(true) &&
  !IsReadingWindow() &&
  !Mgr.tips.cues.isShowingResult;
