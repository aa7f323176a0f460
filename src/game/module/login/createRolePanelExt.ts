import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import type { MUIImage } from '#engine/ui/base/image';
import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { TouchPhase, type Widget } from '#engine/ui/base/widget';
import type { MouseEvents } from '#engine/utils/componentUtil';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_role_random_name } from '#game/data/bean/screens';
import { EnterGameMgr } from '#game/main/enterGameMgr';
import { Mgr } from '#game/main/mgr';
import { nameLengthLimits } from '#game/module/player/nameLength';
import { CreateRolePanel } from '#game/ui/login';
import {
  call,
  curves,
  delay,
  ease,
  fadeIn,
  fadeOut,
  fadeTo,
  forever,
  moveTo,
  scaleTo,
  sequence,
  together,
} from '#platform/action';
import { Clip } from '#platform/clip';
import { events } from '#platform/events';
import { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import { safeArea, winSize } from '#platform/winSize';
import { GameConfig } from '../../../gameConfig';
import { AnimationUrl, ChoiceFigure, firstCharacterId } from './choiceFigure';

const artFolder = 'other/denglu/';
const maleJob = 1;
const femaleJob = 2;
const petalAnimationId = 4;
const effectIntervalSeconds = 0.3;
const preloadDelaySeconds = 5;
const rayTopPx = 250;
/** Pixels by which the title is below its place in the layout. */
const titleDropPx = 180;
/** For each cloud of mist: start x and y, horizontal scale, and the seconds for one way. */
const mistClouds = [
  [-420, 215, 9, 26],
  [380, 170, 11, 34],
  [-200, 90, 13, 41],
] as const;
const sealStrokes = [
  [-20, 40, 0.3, 0.3],
  [10, 20, 0.7, 0.5],
  [0, 0, 1, 0.5],
] as const;

const AddAnimation = (name: number, parent: Node, x: number, y: number, direction = 0): MAnimationObject => {
  const animation = new MAnimationObject();
  animation.SetResUrlBase(AnimationUrl(name));
  animation.DoAction('stand5', direction, EnumDefaultResType.NONE);
  animation.setPosition(x, y);
  parent.addChild(animation);
  return animation;
};

/** Creates a character that stands on the ground in the middle of its area. */
const AddCharacter = (name: number, parent: Node): ChoiceFigure => {
  const figure = new ChoiceFigure(name);
  figure.setPosition(parent.width / 2, 58);
  parent.addChild(figure);
  return figure;
};

const AddPicture = (url: string, parent: Node, x = 0, y = 0): UIPicture => {
  const picture = new UIPicture();
  picture.SetUrl(artFolder + url);
  picture.setAnchor(0.5, 0.5);
  picture.setPosition(x, y);
  parent.addChild(picture);
  return picture;
};

const PickRandom = <T>(list: readonly T[]): T | undefined => list[Math.floor(Math.random() * list.length)];

/** The screen on which a player creates a role: chooses a character and a name. */
export class CreateRolePanelExt extends CreateRolePanel {
  job = maleJob;
  playerName = '';
  private _account: string | null = null;
  firstName: string[] = [];
  nextName: string[] = [];
  lastName: string[] = [];
  buttonFirework = new Node();
  private readonly _lightAndMist = new Node();
  private _light!: UIPicture;
  private sexImg!: UIPicture;
  private sexImgB!: UIPicture;
  private sunBg = new Node();
  private starList: UIPicture[] = [];
  private flowerList: MAnimationObject[] = [];
  private flowN = 2;
  private nameImg!: UIPicture;
  private nameEff = new Clip();
  private ray!: UIPicture;
  private timerId = 0;
  private modelMan: ChoiceFigure | null = null;
  private modelGirl: ChoiceFigure | null = null;
  private riverEff: MAnimationObject | null = null;
  private btnEff: MAnimationObject | null = null;

  override get backControl() {
    return this.btnBack;
  }

  override Init(): void {
    super.Init();
    this.layoutCom.layoutType = JXLAYOUT_C;
    this.edit1.setPlaceHolder('点击输入名字');
    this.edit1.setMaxLength(nameLengthLimits.max);
    // What the player types replaces the proposed name.
    this.edit1.setDelegate({ editBoxBegan: (box) => box.GetText() === this.playerName && box.SelectText() });
    this.btnBack.OnClick(() => EnterGameMgr.Logout());
    this.sbtn1.OnClick(() => this.ButtonChose(maleJob));
    this.sbtn2.OnClick(() => this.ButtonChose(femaleJob));
    this.imgMan.OnClick(() => this.ButtonChose(maleJob));
    this.imgGirl.OnClick(() => this.ButtonChose(femaleJob));
    this.btnChange.OnClick(() => this.DrawName());
    const createButton = this.btnCreate as unknown as MouseEvents;
    createButton.AddMouseEventListener(TouchPhase.Began, () => this.btnEff?.setScale(0.97), this);
    for (const phase of [TouchPhase.Ended, TouchPhase.Cancelled])
      createButton.AddMouseEventListener(phase, () => this.btnEff?.setScale(1), this);
    this.btnCreate.OnClick(() => this.Create());
    this._AddLightAndMist();
    this.AddSexEffect();
    this.AddTextEffect();
    this.ButtonChose(maleJob);
    events.on('resize', () => this.InitPosition(), this);
  }

  /** The layout may be larger or smaller than the window: these widgets are moved to its edges, but not under a notch. */
  InitPosition(): void {
    const { sbtn1, sbtn2, btnBack, imgAllText, btnCreate, img1, btnChange } = this;
    const MoveToEdge = (across: number, along: number, ...parts: Widget[]) => {
      const coveredWidth = across < 0 ? safeArea.left : safeArea.right;
      for (const part of parts)
        part.setPosition(part.initX + across * (this.x - coveredWidth), part.initY + along * this.y);
    };
    MoveToEdge(-1, 1, sbtn1, sbtn2, btnBack);
    MoveToEdge(1, 1, imgAllText);
    MoveToEdge(1, -1, btnCreate);
    MoveToEdge(0, -1, img1, btnChange);
    this._PlaceSeal();
  }

  private _PlaceSeal(): void {
    const { x, y, width, height } = this.job === maleJob ? this.sbtn1 : this.sbtn2;
    this.buttonFirework.setPosition(x + width / 2, y + height / 2);
  }

  GetNameList(): void {
    const namesByType: Record<number, string[]> = { 2: this.nextName, 3: this.lastName };
    for (const { q_type, q_value } of Q_role_random_name.GetList())
      (namesByType[q_type] ?? this.firstName).push(q_value ?? '');
  }

  DrawName(): void {
    // The table may arrive only after this screen has opened.
    if (!this.firstName.length) this.GetNameList();
    this.playerName = [this.firstName, this.nextName, this.lastName].map((list) => PickRandom(list) ?? '').join('');
    this.edit1.SetText(this.playerName);
  }

  Create(): void {
    if (Mgr.login.j_createRole) return;
    // Phones' keyboards add a space behind a suggested word.
    const name = this.edit1.GetText().trim();
    if (name.length < nameLengthLimits.min) Mgr.tips.ShowNotice('名字长度不正确');
    else Mgr.login.SendReqCreateCharacterMessage(this.job, name);
  }

  ButtonChose(job: number): void {
    const isMan = job === maleJob;
    this.job = job;
    this.sbtn1.SetButtonState(isMan ? 'check' : 'uncheck');
    this.sbtn2.SetButtonState(isMan ? 'uncheck' : 'check');
    this._PlaceSeal();
    this.imgMan.visible = isMan;
    this.imgGirl.visible = !isMan;
    for (const icon of [this.sexImg, this.sexImgB]) icon.SetUrl(`${artFolder}btn/${isMan ? 'boy' : 'girl'}.png`);
    this._PoemLines().forEach((line, i) => line.SetImage(`${artFolder}word/${(isMan ? 1 : 5) + i}.png`));
    this.nameImg.SetUrl(`${artFolder}word/${isMan ? 'nan' : 'nv'}.png`, null, (frame) =>
      this.nameEff.setStencil(new Sprite(frame)),
    );
    this.ShowTextEffect();
    this._EnterChosen();
  }

  private _PoemLines = (): MUIImage[] => [this.imgText1, this.imgText2, this.imgText3, this.imgText4];

  // Animations

  /** Adds the light behind the character, and moving mist on the ground. */
  private _AddLightAndMist(): void {
    const layer = this._lightAndMist;
    layer.setPosition(this.width / 2, 0);
    this.addChild(layer, -5);
    this._light = AddPicture('image/light.png', layer, 0, 410);
    for (const [x, y, scaleX, seconds] of mistClouds) {
      const mist = AddPicture('image/mist.png', layer, x, y);
      mist.setScale(scaleX, 1.3);
      mist.opacity = 150;
      mist.runAction(forever(sequence(moveTo(seconds, -x, y), moveTo(seconds, x, y))));
    }
  }

  /** The chosen character enters, the other disappears. */
  private _EnterChosen(): void {
    const [chosenFigure, otherFigure] =
      this.job === maleJob ? [this.modelMan, this.modelGirl] : [this.modelGirl, this.modelMan];
    if (!chosenFigure) return;
    otherFigure?.HideFigure();
    chosenFigure.PlayEntrance();
    this._light.stopAllActions();
    this._light.opacity = 0;
    this._light.setScale(0.7);
    this._light.runAction(together(fadeIn(0.9), ease(scaleTo(0.9, 1), curves.sineOut)));
  }

  /** Adds the animated seal around the chosen button: brush strokes, rings, and a sun with sparks. */
  AddSexEffect(): void {
    const seal = this.buttonFirework;
    this.addChild(seal);
    for (const [x, y, scaleX, scaleY] of sealStrokes) AddPicture('btn/line.png', seal, x, y).setScale(scaleX, scaleY);
    AddPicture('btn/downbtn2.png', seal);
    const wave = AddPicture('btn/lineround.png', seal);
    wave.setScale(0.6);
    wave.opacity = 0;
    wave.runAction(forever(sequence(delay(6), fadeTo(0, 255), together(scaleTo(2, 1), fadeOut(2)), scaleTo(0, 0.6))));
    seal.addChild(this.sunBg);
    AddPicture('btn/downbtn1.png', seal);
    this.sexImgB = AddPicture('btn/boy.png', seal);
    this.sexImg = AddPicture('btn/boy.png', seal);
    this.sexImg.opacity = 0;
    this.sexImg.runAction(
      forever(sequence(delay(4), fadeTo(0, 255), together(scaleTo(0.5, 1.5), fadeOut(0.5)), scaleTo(0, 1))),
    );
  }

  /** Adds a ray of light that now and then crosses the title. */
  AddTextEffect(): void {
    const { imgAllText, imgName } = this;
    const titlePosition = [imgName.x + 50, imgName.y + 128 - titleDropPx] as const;
    this.nameImg = AddPicture('word/nan.png', imgAllText, ...titlePosition);
    this.nameEff.setPosition(...titlePosition);
    imgAllText.addChild(this.nameEff);
    this.ray = AddPicture('image/ray.png', this.nameEff, 0, rayTopPx);
    this.ray.runAction(forever(sequence(delay(5), moveTo(4, 0, -rayTopPx), delay(1), moveTo(2, 0, rayTopPx))));
    imgName.removeFromParent();
  }

  ShowTextEffect(): void {
    const { nameImg, nameEff } = this;
    nameEff.visible = false;
    nameImg.stopAllActions();
    nameImg.opacity = 0;
    nameImg.setScale(1, 1.5);
    const lines = this._PoemLines();
    lines.forEach((line, i) => {
      line.stopAllActions();
      line.opacity = 0;
      line.y = line.initY + (i % 2 ? -5 : 5);
    });
    nameImg.runAction(
      sequence(
        together(fadeIn(0.5), scaleTo(0.5, 1)),
        call(() => this.ShowFadeText(lines)),
      ),
    );
  }

  /** Fades in the lines of the poem, one after the other. */
  ShowFadeText([line, ...otherLines]: MUIImage[]): void {
    if (!line) return;
    this.nameEff.visible = true;
    line.runAction(
      sequence(
        together(fadeIn(1), moveTo(1, line.initX, line.initY)),
        call(() => this.ShowFadeText(otherLines)),
      ),
    );
  }

  override OnShow(): void {
    super.OnShow();
    // After a step back the player's name is still there; another account gets a new one.
    const account = GameConfig.current?.USER_NAME ?? '';
    if (account !== this._account || !this.edit1.GetText()) this.DrawName();
    this._account = account;
    Mgr.uiMgr.HidePanelByType('DengLuPanelExt');
    Mgr.login.MoveBackgroundInto(this);
    this.InitPosition();
    this.ShowTextEffect();
    this.timerId = TimerUtil.TimeUpdate(this.OnFrame, this, effectIntervalSeconds);
    this.modelMan ??= AddCharacter(firstCharacterId, this.imgMan);
    this.modelGirl ??= AddCharacter(6, this.imgGirl);
    this._EnterChosen();
    // The other character is only loaded when the player has seen the first.
    this.runAction(
      sequence(
        delay(preloadDelaySeconds),
        call(() => this.modelGirl?.PreloadAnimations()),
      ),
    );
    this.riverEff ??= AddAnimation(7, this, 816, 428);
    this.btnEff ??= AddAnimation(8, this.btnCreate, this.btnCreate.width / 2, this.btnCreate.height / 2);
  }

  override OnHide(): void {
    super.OnHide();
    TimerUtil.ClearTimeUpdate(this.timerId);
    const { modelMan, modelGirl, riverEff, btnEff, flowerList } = this;
    for (const animation of [modelMan, modelGirl, riverEff, btnEff, ...flowerList]) animation?.Dispose();
    this.modelMan = this.modelGirl = null;
    this.riverEff = this.btnEff = null;
    this.flowerList.length = 0;
  }

  OnFrame(): void {
    this.RunSunEffect();
    if (this.flowN === 2) {
      this.AddFlower();
      this.flowN = 0;
    }
    this.flowN++;
  }

  /** Adds a spark that flies out from behind the sun. */
  RunSunEffect(): void {
    const star = this.starList.pop() ?? AddPicture('btn/star.png', this.sunBg);
    const angle = Math.random() * Math.PI * 2;
    const [x, y] = [70 * Math.cos(angle), 70 * Math.sin(angle)];
    star.opacity = 250;
    star.setPosition(x / 2, y / 2);
    star.runAction(
      sequence(
        together(moveTo(3, x, y), fadeOut(3)),
        call(() => this.starList.push(star)),
      ),
    );
  }

  /** Adds a petal that drifts across the window. */
  AddFlower(): void {
    const { width, height } = winSize;
    const top = 700 - (height - 1000) / 2;
    const flower = this.flowerList.pop() ?? AddAnimation(petalAnimationId, this, 0, top, 5);
    const x = Math.random() * 1334 - (width - 1650) / 2;
    const y = Math.random() * 500 - 100 - (height - 1000) / 2;
    flower.setPosition(x - Math.random() * 400, flower.y);
    flower.setScale(0.3 + Math.random() * 0.5);
    flower.opacity = 50 + Math.random() * 200;
    const endY = y - Math.abs(800 - y) * 0.2;
    flower.runAction(
      sequence(
        moveTo(2.5 + Math.random() * 2.5, x, y),
        together(fadeOut(1), moveTo(1, x + Math.random() * 100, endY)),
        call(() => {
          flower.y = top;
          this.flowerList.push(flower);
        }),
      ),
    );
  }
}
