import type {
  RedPacketCue,
  RedPacketListInfo,
  RedPacketListInfo1,
  RedPacketMain,
  RedPacketPanel,
} from '../../src/game/ui/redpacket.ts';
import {
  at,
  button,
  digits,
  image,
  type Layout,
  label,
  layer,
  overflowing,
  picture,
  pictureButton,
  room,
  window,
} from './kit/index.ts';

const quiet = '#86704f';

export const redpacketpanel: Layout<typeof RedPacketPanel> = room(
  480,
  660,
  at('middle', 'middle', overflowing(picture('halo', 900, 900))),
  at(0, 0, picture('other/hongbao/packet.png')),
  at('middle', 64, label('labCue', '', { size: 36, tone: 'gold', width: 400, align: 'center' })),
  at('middle', 116, label('labCue1', '恭喜发财，大吉大利', { size: 24, tone: 'light', width: 400, align: 'center' })),
  at('middle', 172, label('labGold', '共{1}元宝', { size: 44, tone: 'gold', width: 400, align: 'center' })),
  at('middle', 278, pictureButton('btnChai', 'other/hongbao/break.png')),
  at('middle', 540, label('labTime', '{1}秒后自动拆开', { size: 22, tone: 'light', width: 400, align: 'center' })),
  at(404, 0, pictureButton('btnClose', 'button-close')),
);

export const redpacketcue: Layout<typeof RedPacketCue> = window(
  { title: '红包', width: 540, height: 620 },
  at('middle', 54, label('labCue', '我的手气', { size: 24, width: 400, align: 'center' })),
  at(120, 92, digits('imglabNum', 'power', '8888', { width: 160, align: 'right' })),
  at(290, 90, image('imgGold', 'public/image/coin/time.png', 44, 44)),
  at(40, 160, label('labGold', '共{1}元宝', { size: 22, width: 220 })),
  at(300, 160, label('labCue1', '大家的手气', { size: 22, width: 200, align: 'right' })),
  at('middle', 190, picture('separator-knot', 460, 12)),
  at(38, 212, layer('imgList', room(464, 376))),
);

export const redpacketlistinfo: Layout<typeof RedPacketListInfo> = room(
  464,
  70,
  at(0, 0, image('imgBg', 'row-normal', 464, 68)),
  at(0, 0, image('imgList', 'clear', 464, 68)),
  at(18, 5, label('labName1', '', { size: 24, width: 170 })),
  at(18, 36, label('labTime', '', { size: 20, tone: quiet, width: 290 })),
  at(196, 5, image('imgGood', 'other/hongbao/luck.png')),
  at(-18, 18, label('labBDGold', '', { size: 26, tone: 'red', width: 150, align: 'right' })),
);

export const redpacketmain: Layout<typeof RedPacketMain> = window(
  { title: '红包记录', width: 820, height: 600 },
  at(60, 50, label('labName', '谁发的', { size: 22, width: 200 })),
  at(360, 50, label('labGold', '抢到', { size: 22, width: 160, align: 'right' })),
  at(620, 50, label('labCaozuo', '详情', { size: 22, width: 120, align: 'center' })),
  at('middle', 80, picture('separator-knot', 740, 12)),
  at(40, 98, layer('imgList', room(740, 400))),
  at(
    'middle',
    260,
    label('labNone', '还没抢到过红包。\n锣声一响，手要快！', {
      size: 28,
      tone: quiet,
      width: 600,
      align: 'center',
      lines: 2,
    }),
  ),
  at(76, 522, label('labCue1', '手快有，手慢无', { size: 22, width: 420 })),
  at(478, 520, label('labCue', '共抢到', { size: 24, width: 110, align: 'right' })),
  at(598, 514, label('labGold1', '0', { size: 32, tone: 'red', width: 150, align: 'left' })),
);

export const redpacketlistinfo1: Layout<typeof RedPacketListInfo1> = room(
  740,
  80,
  at(0, 0, image('imgList', 'row-normal', 740, 78)),
  at(22, 10, label('labName1', '', { size: 26, width: 190 })),
  at(22, 44, label('labTime', '', { size: 20, tone: quiet, width: 300 })),
  at(214, 12, image('imgGood', 'other/hongbao/luck.png')),
  at(340, 22, label('labBDGold', '{1}元宝', { size: 28, tone: 'red', width: 180, align: 'right' })),
  at(576, 8, button('btnCaozuo', '查看', { width: 130, height: 62 })),
);
