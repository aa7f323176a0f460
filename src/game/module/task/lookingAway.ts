import type { MUIPanel } from '#engine/ui/base/panel';
import { MUIPanelModelType, PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';

// Which windows keep a player from the way on which he is led.

/** Great moments: they come by themselves, and cover the world. */
const great = ['NewFuncCueExt', 'NewFuncCue1Ext', 'NewSkillCueExt', 'AwardZhanshiExt'];
/** They come by themselves, too, but are part of the way. */
const passing = [
  'TaskNpcTalkMainExt',
  'FubenTimeCueExt',
  'FubenWinExt',
  'FubenDefeatedExt',
  'ExpFubenWinExt',
  'FuhuoPanelExt',
  'DengLuPanelExt',
  ...great,
];
/** A window is at least so large, in square points; slips and lists beside the finger are smaller. */
const leastWindow = 120_000;

/** Whether one looks at it as one looks at a window that one has opened. Above others lie dialogs, and some whole windows. */
const IsWindow = (panel: MUIPanel): boolean =>
  (panel.showLayerType === PanelLayer.POP || panel.modelPanelType === MUIPanelModelType.BLUR) &&
  panel.uiWidth * panel.uiHeight >= leastWindow &&
  !passing.includes(panel.PanelName());

export const IsGreat = (panel: MUIPanel): boolean => great.includes(panel.PanelName());

/** A cue has brought it, or a great moment or a red packet, which open by themselves in the end. */
export const ComesByItself = (panel: MUIPanel): boolean =>
  IsGreat(panel) || panel.PanelName() === 'RedPacketInfoExt' || Mgr.tips.cues.HasBrought(panel);

/** The way waits until it is closed. */
export const KeepsHim = (panel: MUIPanel): boolean => IsGreat(panel) || IsWindow(panel);
export const IsLookingAway = (): boolean => Mgr.uiMgr.Windows().some(KeepsHim);
