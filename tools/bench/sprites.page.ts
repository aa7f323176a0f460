import { Container, Sprite as PixiSprite, Text as PixiText, Texture as PixiTexture } from 'pixi.js';
import { MUIRichText } from '#engine/ui/base/richText';
import { MUITableView, TableCell } from '#engine/ui/base/tableView';
import { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import { Text } from '#platform/text';
import { textureFromCanvas } from '#platform/texture';
import { createBothRenderers } from './renderers';

const width = 320;
const height = 200;

const { ours, theirs } = await createBothRenderers(width, height);

/** Returns PixiJS's script time divided by ours. */
async function measureSpeedRatio(
  drawOurFrame: (time: number) => void,
  drawPixiFrame: (time: number) => void,
  framesPerMeasurement: number,
): Promise<number> {
  const measureFramesMs = (drawFrame: (time: number) => void, round: number) => {
    const start = performance.now();
    for (let i = 0; i < framesPerMeasurement; i++) drawFrame(round * framesPerMeasurement + i);
    return performance.now() - start;
  };
  const times = { own: [] as number[], other: [] as number[] };
  for (let round = 0; round < 60; round++) {
    times.own.push(measureFramesMs(drawOurFrame, round));
    times.other.push(measureFramesMs(drawPixiFrame, round));
    await new Promise(requestAnimationFrame);
  }
  // Adds up the middle half of the times, so that single steps of the page's coarse clock don't matter.
  const sumOfMiddleHalf = (list: number[]) =>
    list
      .slice(10)
      .sort((a, b) => a - b)
      .slice(12, 38)
      .reduce((sum, time) => sum + time);
  return sumOfMiddleHalf(times.other) / sumOfMiddleHalf(times.own);
}

async function measureSprites(): Promise<number> {
  const count = 2000;
  const picture = document.createElement('canvas');
  picture.width = picture.height = 8;
  picture.getContext('2d')!.fillRect(0, 0, 8, 8);
  const frame = new SpriteFrame(textureFromCanvas(picture));
  const scene = new Node();
  const nodes = Array.from({ length: count }, () => new Sprite(frame));
  for (const node of nodes) scene.addChild(node);
  const texture = PixiTexture.from(picture, true);
  const pixiSprites = Array.from({ length: count }, () => new PixiSprite({ texture, anchor: 0.5 }));
  const container = new Container({ children: pixiSprites });
  return measureSpeedRatio(
    (time) => {
      for (let i = 0; i < count; i++) nodes[i].setPosition((i * 7 + time) % width, (i * 3 + time) % height);
      ours.render(scene.view);
    },
    (time) => {
      for (let i = 0; i < count; i++) pixiSprites[i].position.set((i * 7 + time) % width, (i * 3 + time) % height);
      theirs.render(container);
    },
    10,
  );
}

async function measureLabels(): Promise<number> {
  const count = 300;
  const scene = new Node();
  const texts = Array.from({ length: count }, () => new Text('', { size: 18 }));
  for (const text of texts) scene.addChild(text);
  const pixiTexts = Array.from({ length: count }, () => new PixiText({ text: '', style: { fontSize: 18 } }));
  const container = new Container({ children: pixiTexts });
  return measureSpeedRatio(
    (time) => {
      for (let i = 0; i < count; i++) texts[i].text = `${time * 7 + i}`;
      ours.render(scene.view);
    },
    (time) => {
      for (let i = 0; i < count; i++) pixiTexts[i].text = `${time * 7 + i}`;
      theirs.render(container);
    },
    1,
  );
}

/** Compares a chat of 80 messages in three colours, some of which are visible. */
async function measureChat(): Promise<number> {
  const count = 80;
  const height = 24;
  const textParts = (i: number) => ['[世界]', `听雪楼主${i}：`, '帮派收人，每晚八点一起打副本'];
  const colours = [0xffd776, 0x9dcbec, 0xfff8e8];
  const lines = Array.from({ length: count }, (_, i) => {
    const line = new MUIRichText();
    line.SetDimensions(width);
    line.SetString(
      textParts(i)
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

  const pixiList = new Container();
  for (let i = 0; i < count; i++) {
    let x = 0;
    textParts(i).forEach((words, k) => {
      const text = new PixiText({ text: words, style: { fontSize: 20, fill: colours[k] }, x, y: i * height });
      x += text.width;
      pixiList.addChild(text);
    });
  }
  const container = new Container({ children: [pixiList] });
  const scrollOffset = (time: number) => (time * 5) % (count * height - 200);
  return measureSpeedRatio(
    (time) => {
      table.ScrollTo(0, scrollOffset(time));
      ours.render(scene.view);
    },
    (time) => {
      pixiList.y = -scrollOffset(time);
      theirs.render(container);
    },
    // Number of measured frames. Fewer would take only a few steps of the page's coarse clock.
    20,
  );
}

Object.assign(window, {
  ratios: { sprites: await measureSprites(), labels: await measureLabels(), chat: await measureChat() },
});
