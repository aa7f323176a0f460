import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { MUILabel } from '#engine/ui/base/label';
import type { LayoutNode } from '#engine/ui/base/layoutNode';
import type { Widget } from '#engine/ui/base/widget';
import { Draw } from '#platform/draw';
import { Node } from '#platform/node';
import type { Entries } from '../page';

const paper = 0xf3e9d2;
const ink = '0x2b2622';

function sheet(width: number, height: number): Node {
  const made = new Node();
  made.setContentSize(width, height);
  made.addChild(new Draw().roundRect(0, 0, width, height, 12, { fill: paper }));
  return made;
}

function place<T extends Widget>(on: Node, Control: new () => T, x: number, y: number, keys: Partial<LayoutNode>): T {
  const control = new Control();
  control.ParseJson({ type: '', id: '', Position: { X: x, Y: y }, ...keys });
  control.Init();
  on.addChild(control);
  return control;
}

const box = (X: number, Y: number) => new Draw().rect(0, 0, X, Y, { stroke: 0xc9b48a });

export default {
  labels() {
    const on = sheet(900, 600);
    const label = (x: number, y: number, text: string, keys: Partial<LayoutNode> = {}) =>
      place(on, MUILabel, x, y, { color: ink, text, size: 24, ...keys });
    label(30, 550, '青云剑宗 Level 42 战力 128,560');
    label(30, 510, "<font color='#a8322a'>朱砂</font>与<font color='#3d6b8c'>青黛</font>，<u>下划线 underlined</u>");
    label(480, 550, '描边文字 Outline', { color: '0xfff3d6' }).EnableOutline(0x2b2622, 1);
    label(480, 510, '粗描边文字 Thick', { color: '0xffd76a' }).EnableOutline(0x5a1a10, 3);
    label(480, 470, '小字 small 14', { size: 14 });
    label(620, 462, '大字 Big 40', { size: 40 });
    const story =
      "山中无历日，寒尽不知年。少年负剑下山，<font color='#a8322a'>行侠江湖</font>，不问归期。He left the mountain with a sword and never asked the way home.";
    ['左', '中', '右'].forEach((_, i) => {
      const made = label(30 + i * 290, 230, story, {
        Size: { X: 260, Y: 200 },
        multiline: true,
        textalign: i,
        size: 20,
      });
      made.addChild(box(260, 200), -1);
    });
    label(30, 130, '第一行\n第二行\n\n第三行', { size: 20 });
    label(320, 150, '透明 half seen', { color: '0x802b2622' });
    for (const [i, size] of [12, 16, 18, 20, 22, 26, 30].entries()) label(30 + i * 120, 30, `江湖Ag${size}`, { size });
    return on;
  },

  digits() {
    const on = sheet(860, 560);
    const hands = ['power', 'damage', 'critical', 'healing', 'experience', 'countdown'];
    for (const [i, hand] of hands.entries()) {
      const images = [`public/num/${hand}/0.png`];
      const y = 480 - i * 84;
      place(on, MUIImageLabel, 30, y, { images, text: '0123456789' });
      const changed = place(on, MUIImageLabel, 620, y, { images, text: '98765', Size: { X: 200, Y: 40 }, align: 2 });
      changed.addChild(box(200, 40), -1);
      changed.SetString(['+1284', '12:30', '-56', '7x7', '100%', 1][i]);
    }
    return on;
  },
} satisfies Entries;
