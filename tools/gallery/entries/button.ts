import { MUIButton } from '#engine/ui/base/button';
import { Node } from '#platform/node';
import type { Entries } from '../page';

const kit = 'public/image/buttons';

function button(name: string, title: string, color: string): MUIButton {
  const made = new MUIButton();
  made.ParseJson({
    type: 'TextButton',
    id: 'btnSample',
    Size: { X: 158, Y: 60 },
    upImages: [`${kit}/button-${name}-normal.png`],
    downImages: [`${kit}/button-${name}-pressed.png`],
    disableImages: [`${kit}/button-${name}-disabled.png`],
    upTypeS9Enable: true,
    upTypeRect: { x: 22, y: 28, width: 100, height: 4 },
    buttonText: title,
    textSize: '25',
    textColor: color,
  });
  made.Init();
  return made;
}

export default {
  states() {
    const row = new Node();
    row.setContentSize(560, 60);
    const buttons = [
      button('primary', '确定', '0xfff3d6'),
      button('plain', '取消', '0x2b2622'),
      button('primary', '领取', '0xfff3d6'),
    ];
    buttons.forEach((made, i) => {
      made.setPosition(i * 200, 0);
      row.addChild(made);
    });
    buttons[1].OnPressed(true);
    buttons[2].SetEnabled(false);
    return row;
  },
} satisfies Entries;
