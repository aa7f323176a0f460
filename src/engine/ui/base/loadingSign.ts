import { GameFont } from '#engine/common/gameFont';
import { forever, rotateBy } from '#platform/action';
import { Draw } from '#platform/draw';
import { Text } from '#platform/text';

const width = 150;
const height = 130;
const ringCenter = { x: width / 2, y: 82 };
const ringRadius = 26;
const dotCount = 8;
const secondsPerTurn = 1.2;

/** A plate with a turning ring of dots, shown in place of a window whose pictures are loading. */
export class LoadingSign extends Draw {
  /** With `leave`, a tap on the sign calls it. */
  constructor(leave: (() => void) | null) {
    super();
    this.setContentSize(width, height);
    this.setAnchor(0.5, 0.5);
    this.roundRect(0, 0, width, height, 14, { fill: 0x14100c, opacity: 225 });
    const ring = new Draw();
    for (let i = 0; i < dotCount; i++) {
      const angle = (i / dotCount) * 2 * Math.PI;
      const [x, y] = [Math.sin(angle) * ringRadius, Math.cos(angle) * ringRadius];
      ring.circle(x, y, 5, { fill: 0xf6e6c0, opacity: (255 * (i + 1)) / dotCount });
    }
    ring.setPosition(ringCenter.x, ringCenter.y);
    ring.runAction(forever(rotateBy(secondsPerTurn, 360)));
    this.addChild(ring);
    const title = new Text(leave ? '点此返回' : '载入中', { font: GameFont.DEFAULT, size: 22, color: 0xf6e6c0 });
    title.setPosition(width / 2, 26);
    this.addChild(title);
    if (leave) this.onTouch({ swallow: true, began: ({ x, y }) => this.containsWorldPoint(x, y), ended: leave });
  }
}
