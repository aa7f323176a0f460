import { MUIEdit } from '#engine/ui/base/edit';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { MUILabel } from '#engine/ui/base/label';
import type { LayoutNode } from '#engine/ui/base/layoutNode';
import { MUINumberEdit } from '#engine/ui/base/numberEdit';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { MUIRichText } from '#engine/ui/base/richText';
import { UIPicture } from '#engine/ui/base/uiPicture';
import type { Widget } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { Draw } from '#platform/draw';
import { Node } from '#platform/node';
import { touches } from '#platform/touch';
import type { Entries } from '../page';

const paperColor = 0xf3e9d2;
const inkColor = '0x2b2622';

function createSheet(width: number, height: number): Node {
  const sheet = new Node();
  sheet.setContentSize(width, height);
  sheet.addChild(new Draw().roundRect(0, 0, width, height, 12, { fill: paperColor }));
  return sheet;
}

function addControl<T extends Widget>(
  parent: Node,
  Control: new () => T,
  x: number,
  y: number,
  layoutKeys: Partial<LayoutNode>,
): T {
  const control = new Control();
  control.ParseJson({ type: '', id: '', Position: { X: x, Y: y }, ...layoutKeys });
  control.Init();
  parent.addChild(control);
  return control;
}

const outline = (X: number, Y: number) => new Draw().rect(0, 0, X, Y, { stroke: 0xc9b48a });

export default {
  labels() {
    const sheet = createSheet(900, 600);
    const label = (x: number, y: number, text: string, keys: Partial<LayoutNode> = {}) =>
      addControl(sheet, MUILabel, x, y, { color: inkColor, text, size: 24, ...keys });
    label(30, 550, '青云剑宗 Level 42 战力 128,560');
    label(30, 510, "<font color='#a8322a'>朱砂</font>与<font color='#3d6b8c'>青黛</font>，<u>下划线 underlined</u>");
    label(480, 550, '描边文字 Outline', { color: '0xfff3d6' }).EnableOutline(0x2b2622, 1);
    label(480, 510, '粗描边文字 Thick', { color: '0xffd76a' }).EnableOutline(0x5a1a10, 3);
    label(480, 470, '小字 small 14', { size: 14 });
    label(620, 462, '大字 Big 40', { size: 40 });
    const longText =
      "山中无历日，寒尽不知年。少年负剑下山，<font color='#a8322a'>行侠江湖</font>，不问归期。He left the mountain with a sword and never asked the way home.";
    ['左', '中', '右'].forEach((_, i) => {
      const paragraph = label(30 + i * 290, 230, longText, {
        Size: { X: 260, Y: 200 },
        multiline: true,
        textalign: i,
        size: 20,
      });
      paragraph.addChild(outline(260, 200), -1);
    });
    label(30, 130, '第一行\n第二行\n\n第三行', { size: 20 });
    label(320, 150, '透明 half seen', { color: '0x802b2622' });
    for (const [i, size] of [12, 16, 18, 20, 22, 26, 30].entries()) label(30 + i * 120, 30, `江湖Ag${size}`, { size });
    return sheet;
  },

  digits() {
    const sheet = createSheet(860, 560);
    const digitStyles = ['power', 'damage', 'critical', 'healing', 'experience', 'countdown'];
    for (const [i, style] of digitStyles.entries()) {
      const images = [`public/num/${style}/0.png`];
      const y = 480 - i * 84;
      addControl(sheet, MUIImageLabel, 30, y, { images, text: '0123456789' });
      const changedNumber = addControl(sheet, MUIImageLabel, 620, y, {
        images,
        text: '98765',
        Size: { X: 200, Y: 40 },
        align: 2,
      });
      changedNumber.addChild(outline(200, 40), -1);
      changedNumber.SetString(['+1284', '12:30', '-56', '7x7', '100%', 1][i]);
    }
    return sheet;
  },

  rich() {
    const sheet = createSheet(900, 560);
    const addRichText = (x: number, y: number, text: string, width = 0, height = 0) => {
      const richText = new MUIRichText();
      richText.SetColor(inkColor);
      richText.SetFontSize(20);
      richText.SetDimensions(width);
      richText.SetFixedHeight(height);
      richText.SetHyperlinkBreakLine(true);
      richText.SetCustomNodeCallback((key) => {
        const face = new UIPicture();
        face.SetUrl(`public/image/${key}.png`);
        face.setContentSize(32, 32);
        return face;
      }, sheet);
      richText.SetOpenUrlCallback((href) => richText.SetString(`打开了 <font color='#a8322a'>${href}</font>`), sheet);
      richText.SetString(text);
      richText.UpdateView();
      richText.setPosition(x, y - richText.height);
      richText.addChild(outline(width || richText.width, richText.height), -1);
      sheet.addChild(richText);
    };
    const link = "<a href='item_1'><u><font color='#3d6b8c'>[赤霄剑]</font></u></a>";
    addRichText(30, 530, `<font color='#a8322a'>听雪楼主</font>：新得一把${link}，谁要？`);
    addRichText(
      30,
      480,
      `<font color='#a8322a'>青衫客</font>：<c href='coin/gold'/>${link}我出三千两，再加两坛女儿红，明日午时听雨镇渡口见，不见不散！<c href='coin/gold'/>`,
      380,
      34,
    );
    addRichText(
      480,
      480,
      "自然行高 <font size='34'>大字</font> 与 <font size='14'>小字</font><br>第二行<br><br>第四行",
      380,
    );
    addRichText(
      30,
      230,
      'What is no tag stays as it was typed: I <3 you, >_<, 5 > 3. A long line of Latin letters goes on below.',
      380,
    );
    return sheet;
  },

  async edit() {
    const sheet = createSheet(700, 300);
    const edit = (y: number, keys: Partial<LayoutNode>) => {
      sheet.addChild(new Draw().roundRect(30, y - 6, 340, 42, 8, { fill: 0xfffaf0, stroke: 0x8c7b68 }));
      return addControl(sheet, MUIEdit, 42, y, { Size: { X: 316, Y: 30 }, ...keys });
    };
    edit(240, {});
    edit(180, { FontSize: 22, LabelText: '听雪楼主 Xue 123' });
    edit(120, { PasswordEnable: true, LabelText: 'secret12' });
    edit(60, { LabelText: '这一行字太长了所以只能看见前面的一部分而已' }).SetEnabled(false);
    return sheet;
  },

  keypad() {
    const sheet = createSheet(500, 200);
    sheet.setPosition(420, 500);
    sheet.addChild(new Draw().roundRect(170, 60, 160, 42, 8, { fill: 0xfffaf0, stroke: 0x8c7b68 }));
    const field = addControl(sheet, MUINumberEdit, 170, 60, { Size: { X: 160, Y: 42 }, color: inkColor, size: 24 });
    field.setPlaceHolder(1);
    Mgr.uiMgr.GetLayerByType(PanelLayer.FIX).addChild(sheet);
    const { x, y } = field.toWorld(80, 20);
    touches.begin(sheet, 1, x, y);
    touches.end(1, x, y);
    for (const key of [5, 7, 3]) field.UpdateByKeyBord(key);
  },
} satisfies Entries;
