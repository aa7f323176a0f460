import type { MUIPanel } from '#engine/ui/base/panel';
import type { Widget } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { FeatureUtil } from './featureUtil';
import { PrepareOpenPanel } from './functionButtons';
import { functionIds } from './functionIds';
import { OpenPanel } from './functionPanels';

/** Shows one function that has just opened, and calls when the player has seen it. */
type Cue = (done: () => void) => void;

interface IconCue extends MUIPanel {
  UpdateView(main: number, sub: number, button: Widget | null, showPannel: boolean, done: () => void): void;
}

let waiting: Cue[] = [];
let isShowing = false;
/** Gives back the button that the present cue hides. */
let ShowButton: (() => void) | null = null;

function Next(): void {
  const cue = waiting.shift();
  isShowing = Boolean(cue);
  if (!cue) return;
  const round = waiting;
  // A cue of the session before has nobody left to tell.
  cue(() => round === waiting && Next());
}

function Add(cue: Cue): void {
  waiting.push(cue);
  if (!isShowing) Next();
}

/** A button of the main screen isn't there yet for the player while its icon is still on its way to it. */
function HideButton(button: Widget): void {
  const { topPanel } = button;
  const bar = topPanel && topPanel === (Mgr.map.miniMapPanel as unknown) ? topPanel : null;
  FeatureUtil.Call(bar, 'ShowNewFuncState', true);
  button.visible = false;
  ShowButton = () => {
    ShowButton = null;
    FeatureUtil.Call(bar, 'ShowNewFuncState', false);
    button.visible = true;
  };
}

/** The screens that present newly opened functions. Each holds one at a time, so the others wait for their turn. */
export const functionCues = {
  /** An icon that flies to the function's button. */
  ShowNewFuncCue1(main: number, sub: number, showPannel: boolean): void {
    Add((done) => {
      const button = PrepareOpenPanel(main, sub);
      const screen = FeatureUtil.Show<IconCue>('NewFuncCue1Ext');
      if (screen && button && main <= functionIds.M_MINIMAP4) HideButton(button);
      let isOver = false;
      const End = () => {
        if (isOver) return;
        isOver = true;
        ShowButton?.();
        if (showPannel) OpenPanel(main, sub);
        Mgr.player.ShowShortBtnState();
        done();
      };
      if (screen) FeatureUtil.Call(screen, 'UpdateView', main, sub, button, showPannel, End);
      else End();
    });
  },

  /** A model to look at. */
  ShowNewFuncCue(main: number, sub: number, model: unknown): void {
    Add((done) => {
      const screen = FeatureUtil.Show('NewFuncCueExt');
      if (!screen) {
        done();
        return;
      }
      screen.onHideHandler = () => {
        screen.onHideHandler = null;
        done();
      };
      FeatureUtil.Call(screen, 'UpdateView', main, sub, model);
    });
  },

  /** The player has left: nothing is presented any more, and no button stays hidden. */
  ClearCues(): void {
    waiting = [];
    isShowing = false;
    ShowButton?.();
  },
};
