import type { ShortcutPanel } from '../../src/game/ui/shortcut.ts';
import { at, bar, group, type Layout, label, on, picture, pictureButton, room, row, sheet } from './kit/index.ts';

const skill = <Id extends string>(id: Id, name: string, size: number) =>
  room(
    size,
    size,
    at('middle', 'middle', pictureButton(id, `skill-${name}`, size * 0.85)),
    picture('skill-frame', size, size),
  );

/** The skill buttons stand around the great one in the corner. */
const skills = room(
  430,
  330,
  at(-12, -22, skill('skillBtn01', 'sword-strike', 144)),
  at(-170, -22, skill('skillBtn02', 'sword-rain', 84)),
  at(-178, -116, skill('skillBtn03', 'sword-dash', 84)),
  at(-112, -186, skill('skillBtn04', 'sword-flame', 84)),
  at(-16, -206, skill('skillBtn05', 'sword-dragon', 84)),
  at(-262, -66, skill('skillBtn06', 'sword-rain', 72)),
  at(-252, -150, skill('skillBtn07', 'sword-flame', 72)),
  at(-346, -20, skill('btnJump', 'light-step', 72)),
  at(-346, -96, pictureButton('btnTab', 'button-right')),
);

export const shortcutpanel: Layout<typeof ShortcutPanel> = room(
  1334,
  360,
  at(60, -40, group('handBgImg', on(picture('joystick-base'), group('hightLightHandImg', picture('joystick-knob'))))),
  at(
    330,
    -26,
    group(
      'imgChatBg1',
      sheet('ink-panel', 470, 84, label('labChat', '', { size: 16, tone: 'light', width: 440, lines: 3 })),
    ),
  ),
  at(-6, -6, group('imgSkillBg', skills)),
  at(
    4,
    -2,
    row(8, label('labLv', '1', { size: 15, tone: 'gold', width: 40 }), bar('progJindutiao', 'experience', 1270)),
  ),
  at(816, -34, pictureButton('btnShezhi', 'hud-settings', 60)),
  at(820, -100, label('labPing', '', { size: 14, tone: 'light', width: 70 })),
);
