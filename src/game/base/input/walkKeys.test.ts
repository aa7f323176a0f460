import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { Mgr } from '#game/main/mgr';
import { Node } from '#platform/node';
import { CustomControl } from './customControl';
import { WalkKeys } from './walkKeys';

test('held keys move the joystick, two of them diagonally, and the last one releases it', () => {
  const handBgImg = new Node();
  handBgImg.setContentSize(100, 100);
  handBgImg.setPosition(10, 20);
  CustomControl._panel = { handBgImg } as never;
  patch(Mgr, { mainPlayer: {}, chat: { isChatPanelOpen: false }, sceneAction: {} });
  const leans: string[] = [];
  vi.spyOn(CustomControl, 'HandleMoving').mockImplementation(({ x, y }) => void leans.push(`${x - 60} ${y - 70}`));
  vi.spyOn(CustomControl, 'ResetHandleBgPosition').mockImplementation(() => void leans.push('free'));
  WalkKeys.OnKeyDown('ArrowUp');
  WalkKeys.OnKeyDown('D');
  WalkKeys.OnKeyDown('q');
  WalkKeys.OnKeyUp('ArrowUp');
  WalkKeys.OnKeyDown('a');
  WalkKeys.OnKeyUp('a');
  WalkKeys.OnKeyUp('d');
  WalkKeys.OnKeyUp('d');
  expect(leans).toEqual(['0 40', '40 40', '40 0', 'free', '40 0', 'free']);
});
