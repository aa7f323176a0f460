import type { ShortcutPanel } from '../../src/game/ui/shortcut.ts';
import {
  at,
  bar,
  group,
  type Layout,
  label,
  on,
  type Part,
  picture,
  pictureButton,
  room,
  row,
  sheet,
} from './kit/index.ts';

const skill = <Id extends string>(id: Id, name: string, size: number) =>
  room(
    size,
    size,
    at('middle', 'middle', pictureButton(id, `skill-${name}`, size * 0.85)),
    picture('skill-frame', size, size),
  );

const [skillsWidth, skillsHeight] = [430, 330];
/** The great button's middle. */
const hub = { x: 346, y: 232 };

/** On a ring around the great button; the angle counts from the right, counter-clockwise. */
function around<Id extends string>(radius: number, angle: number, part: Part<Id>) {
  const radians = (angle * Math.PI) / 180;
  const x = hub.x + radius * Math.cos(radians) - part.width / 2;
  const y = hub.y - radius * Math.sin(radians) - part.height / 2;
  return at(Math.round(x), Math.round(y), part);
}

/** Two rings, in reach of one thumb. */
const skills = room(
  skillsWidth,
  skillsHeight,
  around(0, 0, skill('skillBtn01', 'sword-strike', 144)),
  around(136, 195, skill('skillBtn02', 'sword-rain', 84)),
  around(136, 156, skill('skillBtn03', 'sword-dash', 84)),
  around(136, 117, skill('skillBtn04', 'sword-flame', 84)),
  around(136, 78, skill('skillBtn05', 'sword-dragon', 84)),
  around(220, 171, skill('skillBtn06', 'sword-rain', 72)),
  around(220, 148, skill('skillBtn07', 'sword-flame', 72)),
  around(220, 194, skill('btnJump', 'light-step', 72)),
  around(212, 121, pictureButton('btnTab', 'button-right')),
);

export const shortcutpanel: Layout<typeof ShortcutPanel> = room(
  1334,
  360,
  at(62, -127, group('handBgImg', on(picture('joystick-base'), group('hightLightHandImg', picture('joystick-knob'))))),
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
    row(
      8,
      label('labLv', '1', { size: 15, tone: 'gold', width: 40, align: 'right' }),
      bar('progJindutiao', 'experience', 1270),
    ),
  ),
  at(816, -34, pictureButton('btnShezhi', 'hud-settings', 60)),
  at(820, -100, label('labPing', '', { size: 14, tone: 'light', width: 70 })),
);
