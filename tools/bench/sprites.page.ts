import { Container, Sprite as PixiSprite, Text as PixiText, Texture as PixiTexture } from 'pixi.js';
import { MUIRichText } from '#engine/ui/base/richText';
import { MUITableView, TableCell } from '#engine/ui/base/tableView';
import { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import { Text } from '#platform/text';
import { textureFromCanvas } from '#platform/texture';
import { bothRenderers } from './renderers';

const width = 320;
const height = 200;

const { ours, theirs } = await bothRenderers(width, height);

/** Their script time divided by ours, frame by frame, without the drawing itself. */
async function compare(own: (time: number) => void, other: (time: number) => void, frames: number): Promise<number> {
  const cost = (draw: (time: number) => void, round: number) => {
    const start = performance.now();
    for (let i = 0; i < frames; i++) draw(round * frames + i);
    return performance.now() - start;
  };
  const times = { own: [] as number[], other: [] as number[] };
  for (let round = 0; round < 60; round++) {
    times.own.push(cost(own, round));
    times.other.push(cost(other, round));
    await new Promise(requestAnimationFrame);
  }
  // The mean of the middle half, so that single steps of the page's coarse clock don't decide.
  const usual = (list: number[]) =>
    list
      .slice(10)
      .sort((a, b) => a - b)
      .slice(12, 38)
      .reduce((sum, time) => sum + time);
  return usual(times.other) / usual(times.own);
}

async function sprites(): Promise<number> {
  const count = 2000;
  const picture = document.createElement('canvas');
  picture.width = picture.height = 8;
  picture.getContext('2d')!.fillRect(0, 0, 8, 8);
  const frame = new SpriteFrame(textureFromCanvas(picture));
  const scene = new Node();
  const nodes = Array.from({ length: count }, () => new Sprite(frame));
  for (const node of nodes) scene.addChild(node);
  const texture = PixiTexture.from(picture, true);
  const others = Array.from({ length: count }, () => new PixiSprite({ texture, anchor: 0.5 }));
  const container = new Container({ children: others });
  return compare(
    (time) => {
      for (let i = 0; i < count; i++) nodes[i].setPosition((i * 7 + time) % width, (i * 3 + time) % height);
      ours.render(scene.view);
    },
    (time) => {
      for (let i = 0; i < count; i++) others[i].position.set((i * 7 + time) % width, (i * 3 + time) % height);
      theirs.render(container);
    },
    10,
  );
}

async function labels(): Promise<number> {
  const count = 300;
  const scene = new Node();
  const texts = Array.from({ length: count }, () => new Text('', { size: 18 }));
  for (const text of texts) scene.addChild(text);
  const others = Array.from({ length: count }, () => new PixiText({ text: '', style: { fontSize: 18 } }));
  const container = new Container({ children: others });
  return compare(
    (time) => {
      for (let i = 0; i < count; i++) texts[i].text = `${time * 7 + i}`;
      ours.render(scene.view);
    },
    (time) => {
      for (let i = 0; i < count; i++) others[i].text = `${time * 7 + i}`;
      theirs.render(container);
    },
    1,
  );
}

/** A chat of 80 messages in three colours, some of which are visible. */
async function chat(): Promise<number> {
  const count = 80;
  const height = 24;
  const parts = (i: number) => ['[世界]', `听雪楼主${i}：`, '帮派收人，每晚八点一起打副本'];
  const colours = [0xffd776, 0x9dcbec, 0xfff8e8];
  const lines = Array.from({ length: count }, (_, i) => {
    const line = new MUIRichText();
    line.SetDimensions(width);
    line.SetString(
      parts(i)
        .map((words, k) => `<font color='#${colours[k].toString(16)}'>${words}</font>`)
        .join(''),
    );
    line.UpdateView();
    return line;
  });
  const table: MUITableView = new MUITableView(width, 200, {
    numberOfCellsInTableView: () => count,
    tableCellSizeForIndex: () => ({ width, height }),
    tableCellAtIndex(_, i) {
      const cell = table.DequeueCell() ?? new TableCell();
      cell.children[0]?.removeFromParent(false);
      cell.addChild(lines[i]);
      return cell;
    },
  });
  table.ReloadData();
  const scene = new Node();
  scene.addChild(table);

  const list = new Container();
  for (let i = 0; i < count; i++) {
    let x = 0;
    parts(i).forEach((words, k) => {
      const text = new PixiText({ text: words, style: { fontSize: 20, fill: colours[k] }, x, y: i * height });
      x += text.width;
      list.addChild(text);
    });
  }
  const container = new Container({ children: [list] });
  const way = (time: number) => (time * 5) % (count * height - 200);
  return compare(
    (time) => {
      table.ScrollTo(0, way(time));
      ours.render(scene.view);
    },
    (time) => {
      list.y = -way(time);
      theirs.render(container);
    },
    // Ten of them take only a few steps of the page's clock.
    20,
  );
}

Object.assign(window, { ratios: { sprites: await sprites(), labels: await labels(), chat: await chat() } });
