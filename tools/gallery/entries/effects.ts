import type { MAnimationDataDir } from '#engine/animation/animationDataDir';
import { MAnimationObject } from '#engine/animation/animationObject';
import { Filter } from '#engine/filter/filter';
import { JxLayer } from '#engine/filter/jxLayer';
import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { ParticleEffect } from '#game/base/effect/particleEffect';
import { UIModel } from '#game/base/effect/uiModel';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { Draw } from '#platform/draw';
import { Node } from '#platform/node';
import type { Sprite } from '#platform/sprite';
import { Text } from '#platform/text';
import { effects } from '../../../world/content/effects.ts';
import type { Entries } from '../page';
import { SampleBag } from '../samples';
import { loadAtlas } from '../sampling';

const width = 1334;
const height = 750;
const shownProgress = [0.15, 0.5, 0.85];

/** An animation that is stopped at one of its frames. */
class StillEffect extends MAnimationObject {
  progress = 0;
  maxSizePx = 0;

  override CreateCCAnimation(data: MAnimationDataDir, stored: number): boolean {
    if (!super.CreateCCAnimation(data, stored)) return false;
    const { frames } = data.GetDirAnim(Math.min(stored, data.aDirAnimList.length - 1))!;
    this.ClearCCAnimation();
    this.frame = frames[Math.floor(this.progress * frames.length)];
    // Frames are trimmed, so this moves the frame's content to the middle of the cell.
    const { offset, rect } = this.frame!;
    const scale = Math.min(1, this.maxSizePx / Math.max(rect.width, rect.height));
    this.scale = scale;
    this.setPosition(this.x - offset.x * scale, this.y - offset.y * scale);
    return true;
  }
}

/** Shows three frames of each effect, side by side. */
function effectSheet(isShownFolder: (folder: string) => boolean, columnCount: number): Node {
  const sheet = new Node();
  sheet.setContentSize(width, height);
  const folders = Object.keys(effects).filter(isShownFolder);
  const [cellWidth, cellHeight] = [width / columnCount, height / Math.ceil(folders.length / columnCount)];
  const maxSizePx = Math.min(cellWidth / shownProgress.length, cellHeight - 16);
  for (const [i, folder] of folders.entries()) {
    const left = (i % columnCount) * cellWidth;
    const top = height - Math.floor(i / columnCount) * cellHeight;
    const frame = new Draw().rect(left + 2, top - cellHeight + 2, cellWidth - 4, cellHeight - 4, { fill: 0x6f7b5c });
    sheet.addChild(frame);
    const name = new Text(folder.split('/').slice(1).join('/'), { size: 13 });
    name.setAnchor(0, 1);
    name.setPosition(left + 6, top - 4);
    sheet.addChild(name, 1);
    for (const [column, progress] of shownProgress.entries()) {
      const still = new StillEffect();
      still.progress = progress;
      still.maxSizePx = maxSizePx;
      still.setPosition(left + ((column + 0.5) * cellWidth) / shownProgress.length, top - cellHeight / 2 - 6);
      still.SetResUrlBase(`res/animation/${folder}`);
      sheet.addChild(still);
      still.DoAction('stand', 0);
    }
  }
  return sheet;
}

/** Shows a figure with each filter. */
function filterSheet(): Node {
  const sheet = new Node();
  sheet.setContentSize(width, height);
  const withOffsets = (change: (node: Sprite, offsets: number[]) => void) => (node: Sprite, w: number, h: number) =>
    change(node, Filter.GetBlurTextureCoordOffset(w, h));
  const changes: Record<string, (node: Sprite, w: number, h: number) => void> = {
    '': () => {},
    GrayScale: Filter.GrayScale,
    Specia: (node) => Filter.Specia(node, 0.8),
    Negative: Filter.Negative,
    StrokeAlpha: (node, w, h) => Filter.StrokeAlpha(node, w, h, 220, 40, 20, 3),
    LightExtraction: (node) => Filter.LightExtraction(node, 0.4),
    MedianBlur: withOffsets(Filter.MedianBlur),
    Sharpen: withOffsets(Filter.Sharpen),
    Dilate: withOffsets(Filter.Dilate),
    Erode: withOffsets(Filter.Erode),
    GaussianBlur: Filter.GaussianBlur,
    WinterBlur(node) {
      Filter.WinterBlur(node);
      Filter.GetWinterBlurProgram().set('blurRadius', 4);
    },
  };
  for (const [i, [name, applyFilter]] of Object.entries(changes).entries()) {
    const [x, y] = [((i % 6) + 0.5) * (width / 6), i < 6 ? 420 : 50];
    const title = new Text(name, { size: 18 });
    title.setPosition(x, y - 20);
    sheet.addChild(title);
    const figure = new MAnimationObject();
    figure.SetResUrlBase('res/animation/player/1');
    figure.setPosition(x, y);
    figure.scale = 2;
    figure.loadCallback = () => {
      const { width: w, height: h } = figure.frame!.texture;
      applyFilter(figure, w, h);
    };
    sheet.addChild(figure);
    figure.DoAction('stand', 3);
    if (figure.frame) figure.loadCallback(figure);
  }
  return sheet;
}

/** Shows a whole screen that is greyed out. */
function showGrayScreen(): undefined {
  PanelClassDic.SampleBag = SampleBag;
  Mgr.uiMgr.ShowPanelByType('SampleBag');
  Filter.GrayScale(Mgr.uiMgr.GetPanelByType('SampleBag'));
}

/** Shows the models of players and growth lines as on screens. */
function modelSheet(): Node {
  const { PLAYER, HORSE, GUANGWU, SHUTONG, BAOQI, DRAGON, WUXUE, SCABBARD, ZHAOSHI, JIANLING } = EnumResline;
  const sheet = new Node();
  sheet.setContentSize(width, height);
  const kinds = [PLAYER, HORSE, GUANGWU, SHUTONG, BAOQI, DRAGON, WUXUE, SCABBARD, ZHAOSHI, JIANLING];
  for (const [i, kind] of kinds.entries()) {
    const model = new UIModel(i ? 2 : 1, kind);
    if (kind === PLAYER) {
      model.AddWeapon(2);
      model.AddWing(102);
      model.AddTaiChi(1);
    }
    model.scale *= 0.8;
    model.setPosition(135 + (i % 5) * 266, i < 5 ? 440 : 80);
    sheet.addChild(model);
  }
  return sheet;
}

/** Adds a sample scene with a player, a monster and an effect, on which scene effects can be judged. */
function addSampleScene(layer: Node, sceneWidth: number, sceneHeight: number): void {
  const ground = new Draw().rect(0, 0, sceneWidth, sceneHeight, { fill: 0xb9b38c });
  for (let i = 0; i < 12; i++) {
    const [x, y] = [(i * 97) % sceneWidth, (i * 61) % sceneHeight];
    ground.circle(x, y, 14 + (i % 5) * 6, { fill: [0x7d9a5c, 0xcdb98a, 0x5e8f96, 0xb0553f][i % 4] });
  }
  layer.addChild(ground);
  const figures: [url: string, action: string, x: number, y: number][] = [
    ['player/1', 'stand', 0.3, 0.2],
    ['monster/1', 'stand', 0.72, 0.3],
    ['effect/other/1', 'stand', 0.5, 0.75],
  ];
  for (const [url, action, x, y] of figures) {
    const figure = new MAnimationObject();
    figure.SetResUrlBase(`res/animation/${url}`);
    figure.setPosition(sceneWidth * x, sceneHeight * y);
    layer.addChild(figure);
    figure.DoAction(action, 3);
  }
}

/** Shows each effect of the whole scene. The first scene has none, the last has several at once. */
function sceneEffectSheet(): Node {
  const sheet = new Node();
  sheet.setContentSize(width, height);
  const changes: ((layer: JxLayer) => void)[] = [
    () => {},
    (layer) => layer.SpeciaMe(true),
    (layer) => layer.GrayMe(true),
    (layer) => layer.NegativeMe(true),
    (layer) => layer.GlowFilterMe(true),
    (layer) => layer.PointLightMe(true),
    (layer) => layer.WaveFullMe(true),
    (layer) => layer.BloomMe(true),
    (layer) => {
      layer.PointLightMe(true);
      layer._oPointLight!.renderIdx = 1;
    },
    (layer) => {
      layer.WaveFullMe(true);
      layer.SpeciaMe(true);
      layer.BloomMe(true);
    },
  ];
  const [cellWidth, cellHeight] = [width / 5, height / 2];
  for (const [i, applyEffect] of changes.entries()) {
    const cell = new Node();
    cell.setPosition((i % 5) * cellWidth, i < 5 ? cellHeight : 0);
    sheet.addChild(cell);
    const layer = new JxLayer();
    layer.isRenderGroup = true;
    layer.OnWinResize(cellWidth - 4, cellHeight - 4);
    addSampleScene(layer, cellWidth - 4, cellHeight - 4);
    cell.addChild(layer);
    applyEffect(layer);
  }
  return sheet;
}

/** Shows particle emitters as on a screen: stars that circle, and stars that drift to one side. */
async function showEmitters(): Promise<Node> {
  await loadAtlas('other/denglu');
  const emitters: ParticleEffect[] = [];
  const sheet = new (class extends Node {
    override destroy(): void {
      for (const emitter of emitters) emitter.Dispose();
      super.destroy();
    }
  })();
  sheet.setContentSize(width, height);
  const [circleNode, driftNode] = [new Node(), new Node()];
  circleNode.setPosition(400, 375);
  driftNode.setPosition(850, 300);
  sheet.addChild(circleNode);
  sheet.addChild(driftNode);
  const stars = ParticleEffect.Create(circleNode, 'other/denglu/btn/star.png', 1, 60, 120, 200);
  stars.SetRotate(1, 30);
  stars.SetFade(0.2, 0.6);
  stars.SetRadiusRandomShow();
  const driftingStars = ParticleEffect.Create(driftNode, 'other/denglu/btn/star.png', 2, 150, 0, 350);
  driftingStars.SetFade(0.3, 0.7);
  driftingStars.SetAngle(30, 8);
  driftingStars.SetMove(ParticleEffect.EaseOut);
  emitters.push(stars, driftingStars);
  for (const emitter of emitters) emitter.Play();
  return sheet;
}

export default {
  filters: filterSheet,
  gray: showGrayScreen,
  sparks: showEmitters,
  post: sceneEffectSheet,
  models: modelSheet,
  hits: () => effectSheet((folder) => /effect\/(hit|other)/.test(folder), 3),
  blows: () => effectSheet((folder) => /effect\/uer\/1\d{3}$/.test(folder), 4),
  skills: () => effectSheet((folder) => /effect\/uer/.test(folder) && !/uer\/(s\d+|1\d{3})$/.test(folder), 3),
  casts: () => effectSheet((folder) => /uer\/s\d+$/.test(folder), 4),
  states: () => effectSheet((folder) => /effect\/buff/.test(folder), 3),
  shows: () => effectSheet((folder) => /effect\/ui\/(?!role)/.test(folder), 4),
  steps: () => effectSheet((folder) => /parts\//.test(folder), 4),
} satisfies Entries;
