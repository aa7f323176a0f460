import { MUIButton } from '#engine/ui/base/button';
import { Node } from '#platform/node';
import type { Entries } from '../page';

const imageFolder = 'public/image/buttons';

function createButton(name: string, title: string, color: string): MUIButton {
  const button = new MUIButton();
  button.ParseJson({
    type: 'TextButton',
    id: 'btnSample',
    Size: { X: 158, Y: 60 },
    upImages: [`${imageFolder}/button-${name}-normal.png`],
    downImages: [`${imageFolder}/button-${name}-pressed.png`],
    disableImages: [`${imageFolder}/button-${name}-disabled.png`],
    upTypeS9Enable: true,
    upTypeRect: { x: 22, y: 28, width: 100, height: 4 },
    buttonText: title,
    textSize: '25',
    textColor: color,
  });
  button.Init();
  return button;
}

export default {
  states() {
    const row = new Node();
    row.setContentSize(560, 60);
    const buttons = [
      createButton('primary', '确定', '0xfff3d6'),
      createButton('plain', '取消', '0x2b2622'),
      createButton('primary', '领取', '0xfff3d6'),
    ];
    buttons.forEach((button, i) => {
      button.setPosition(i * 200, 0);
      row.addChild(button);
    });
    buttons[1].OnPressed(true);
    buttons[2].SetEnabled(false);
    return row;
  },
} satisfies Entries;
