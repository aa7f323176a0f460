import type { ChooseServerPanel, CreateRolePanel, DengLuPanel, RoleList, ServerList } from '../../src/game/ui/login.ts';
import {
  at,
  bar,
  button,
  choice,
  column,
  edit,
  group,
  image,
  type Layout,
  label,
  on,
  picture,
  pictureButton,
  pictureChoice,
  room,
  row,
  series,
  sheet,
  tab,
  text,
  window,
} from './kit/index.ts';

const field = <Id extends string>(id: Id, words: string, isSecret = false) =>
  row(10, text(words, { size: 22, tone: 'ink' }), edit(id, 276, { size: 22, hint: `请输入${words}`, isSecret }));

export const denglupanel: Layout<typeof DengLuPanel> = room(
  1334,
  750,
  at(
    'middle',
    40,
    group(
      'imgLogo',
      on(picture('other/denglu/image/logo.png'), at('middle', 40, picture('other/denglu/image/name.png'))),
    ),
  ),
  at('middle', 372, group('imgUser', field('editName', '账号'))),
  at('middle', 424, group('imgPas', field('editPassward', '密码', true))),
  at(
    'middle',
    486,
    group(
      'img2',
      sheet(
        'ink-panel',
        372,
        50,
        at(22, 'middle', image('imgPoint', 'other/denglu/image/point/dian3.png')),
        at(70, 'middle', label('labName', '听雨一服', { size: 22, tone: 'light', width: 220 })),
        at(-22, 'middle', label('labChange', '换区', { size: 18, tone: 'gold' })),
      ),
    ),
  ),
  at('middle', 558, button('btn1', '进入江湖', { kind: 'primary', width: 240, size: 32 })),
  at('middle', -36, label('labLunTai', '官方网站', { size: 18, tone: 'soft' })),
  at(24, -40, label('labBanBen', '版本 {1}', { size: 16, tone: 'light', width: 180 })),
  at(24, -16, label('labEngine', '1.0', { size: 16, tone: 'light', width: 180 })),
  at(
    'middle',
    -44,
    group(
      'imgJiaZai1',
      column(
        { gap: 8, align: 'middle' },
        row(
          8,
          label('labSpeed1', '正在进入江湖', { size: 20, tone: 'light' }),
          label('labNum1', '{1}%', { size: 20, tone: 'gold', width: 90 }),
        ),
        bar('prog1', 'gold', 860),
      ),
    ),
  ),
);

export const chooseserverpanel: Layout<typeof ChooseServerPanel> = window(
  { title: '选择服务器', width: 860, height: 600 },
  at(
    44,
    74,
    column(6, tab('sbtnTuiJian', '推荐', { on: true, width: 130 }), tab('sbtnYiyou', '已有角色', { width: 130 })),
  ),
  at(186, 56, sheet('panel-inner', 634, 462)),
  at(196, 66, group('imgTitleBg', room(614, 442))),
  at(
    'middle',
    -44,
    row(
      { gap: 22 },
      ...(['新服', '火爆', '维护'] as const).map((words, i) =>
        row(6, picture(`other/denglu/image/point/dian${[1, 3, 4][i]}.png`), text(words, { size: 18, tone: 'soft' })),
      ),
    ),
  ),
);

export const serverlist: Layout<typeof ServerList> = room(
  302,
  92,
  at('middle', 'middle', choice('sbtn1', '听雨一服', 292)),
  at(26, 'middle', image('imgPoint', 'other/denglu/image/point/dian3.png')),
  at(-6, 4, group('imgCue', picture('seal-new'))),
);

export const rolelist: Layout<typeof RoleList> = room(
  150,
  216,
  at(0, 0, picture('card', 150, 216)),
  at('middle', 10, image('imgHead', 'portrait-sword')),
  at('middle', 110, label('labName', '青衫客', { size: 18, width: 140, align: 'center' })),
  at(
    'middle',
    136,
    row(2, text('等级', { size: 16, tone: 'soft' }), label('labLevel', '68', { size: 16, tone: 'soft', width: 40 })),
  ),
  at(
    'middle',
    164,
    row(
      4,
      image('imgPoint', 'other/denglu/image/point/dian3.png'),
      label('labServer', '听雨一服', { size: 16, width: 100 }),
    ),
  ),
  at(0, 0, pictureButton('btn1', 'clear', 150, 216)),
);

const lines = series('imgText', 4, (id, i) => image(id, `other/denglu/word/${i + 1}.png`));

export const createrolepanel: Layout<typeof CreateRolePanel> = room(
  1334,
  750,
  at(420, 60, group('imgMan', room(500, 640))),
  at(420, 60, group('imgGirl', room(500, 640))),
  at(
    60,
    90,
    column(
      40,
      pictureChoice('sbtn1', 'other/denglu/btn/boy0.png', 'clear', 120, '9'),
      pictureChoice('sbtn2', 'other/denglu/btn/girl0.png', 'clear', 120, '9'),
    ),
  ),
  at(
    'end',
    40,
    group(
      'imgAllText',
      room(
        380,
        540,
        // The words stand before mountains.
        at(0, 0, picture('other/denglu/image/mist.png', 380, 540)),
        at(210, 70, group('imgName', room(100, 60))),
        at(60, 110, column(30, ...lines)),
      ),
    ),
  ),
  at(
    'middle',
    -34,
    row(
      8,
      group('img1', edit('edit1', 250, { size: 24, hint: '点击输入名字' })),
      button('btnChange', '换名', { small: true, width: 90 }),
    ),
  ),
  at(-40, -34, button('btnCreate', '踏入江湖', { kind: 'primary', width: 230, size: 30 })),
  at(30, -34, button('btnBack', '返回', { width: 130 })),
);
