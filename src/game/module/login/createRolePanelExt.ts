import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import type { MUIImage } from '#engine/ui/base/image';
import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { TouchPhase, type Widget } from '#engine/ui/base/widget';
import type { MouseEvents } from '#engine/utils/componentUtil';
import { TimerUtil } from '#engine/utils/timerUtil';
import { SoundType } from '#game/base/sound/soundType';
import { Q_role_random_name } from '#game/data/bean/screens';
import { Mgr } from '#game/main/mgr';
import { nameLength } from '#game/module/player/nameLength';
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
import { winSize } from '#platform/winSize';
import { GameConfig } from '../../../gameConfig';
import { ChoiceFigure, firstHero, PartUrl } from './choiceFigure';

const art = 'other/denglu/';
const [man, woman] = [1, 2];
const [petal, leaf] = [4, 7];
const tick = 0.3;
const glance = 2;
const rayTop = 250;
/** The title word hangs down from its place. */
const titleDrop = 180;
/** Where each begins to wander, how broad it is, and the seconds of its way. */
const mists = [
  [-420, 215, 9, 26],
  [380, 170, 11, 34],
  [-200, 90, 13, 41],
] as const;
const sealStrokes = [
  [-20, 40, 0.3, 0.3],
  [10, 20, 0.7, 0.5],
  [0, 0, 1, 0.5],
] as const;

const Animation = (name: number, parent: Node, x: number, y: number, direction = 0): MAnimationObject => {
  const animation = new MAnimationObject();
  animation.SetResUrlBase(PartUrl(name));
  animation.DoAction('stand5', direction, EnumDefaultResType.NONE);
  animation.setPosition(x, y);
  parent.addChild(animation);
  return animation;
};

/** His feet are where the panel's middle meets the ground. */
const Figure = (name: number, parent: Node): ChoiceFigure => {
  const figure = new ChoiceFigure(name);
  figure.setPosition(parent.width / 2, 58);
  parent.addChild(figure);
  return figure;
};

const Picture = (url: string, parent: Node, x = 0, y = 0): UIPicture => {
  const picture = new UIPicture();
  picture.SetUrl(art + url);
  picture.setAnchor(0.5, 0.5);
  picture.setPosition(x, y);
  parent.addChild(picture);
  return picture;
};

const Pick = <T>(list: readonly T[]): T | undefined => list[Math.floor(Math.random() * list.length)];

/** Who one wants to be, and under what name. */
export class CreateRolePanelExt extends CreateRolePanel {
  job = man;
  playerName = '';
  private _account: string | null = null;
  firstName: string[] = [];
  nextName: string[] = [];
  lastName: string[] = [];
  buttonFirework = new Node();
  private readonly _air = new Node();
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
  private btnEff: MAnimationObject | null = null;

  override get wayBack() {
    return this.btnBack;
  }

  override Init(): void {
    super.Init();
    this.layoutCom.layoutType = JXLAYOUT_C;
    this.GetNameList();
    this.edit1.setMaxLength(nameLength.max);
    this.btnBack.OnClick(() => {
      Mgr.msgMgr.CloseSocket(false);
      Mgr.login.OnLogout();
    });
    this.sbtn1.OnClick(() => this.ButtonChose(man));
    this.sbtn2.OnClick(() => this.ButtonChose(woman));
    this.imgMan.OnClick(() => this.ButtonChose(man));
    this.imgGirl.OnClick(() => this.ButtonChose(woman));
    this.btnChange.OnClick(() => this.DrawName());
    const create = this.btnCreate as unknown as MouseEvents;
    create.AddMouseEventListener(TouchPhase.Began, () => this.btnEff?.setScale(0.97), this);
    for (const phase of [TouchPhase.Ended, TouchPhase.Cancelled])
      create.AddMouseEventListener(phase, () => this.btnEff?.setScale(1), this);
    this.btnCreate.OnClick(() => this.Create());
    this._AddAir();
    this.AddSexEffect();
    this.AddTextEffect();
    this.ButtonChose(man);
    events.on('resize', () => this.InitPosition(), this);
  }

  /** The panel stands in the middle of a window that may be larger; these keep to the window's own edges. */
  InitPosition(): void {
    const { sbtn1, sbtn2, btnBack, imgAllText, btnCreate, img1, btnChange } = this;
    const Keep = (across: number, along: number, ...parts: Widget[]) => {
      for (const part of parts) part.setPosition(part.initX + across * this.x, part.initY + along * this.y);
    };
    Keep(-1, 1, sbtn1, sbtn2, btnBack);
    Keep(1, 1, imgAllText);
    Keep(1, -1, btnCreate);
    Keep(0, -1, img1, btnChange);
    this._PlaceSeal();
  }

  private _PlaceSeal(): void {
    const { x, y, width, height } = this.job === man ? this.sbtn1 : this.sbtn2;
    this.buttonFirework.setPosition(x + width / 2, y + height / 2);
  }

  GetNameList(): void {
    const lists: Record<number, string[]> = { 2: this.nextName, 3: this.lastName };
    for (const { q_type, q_value } of Q_role_random_name.GetList())
      (lists[q_type] ?? this.firstName).push(q_value ?? '');
  }

  DrawName(): void {
    this.playerName = [this.firstName, this.nextName, this.lastName].map((list) => Pick(list) ?? '').join('');
    this.edit1.SetText(this.playerName);
  }

  Create(): void {
    if (Mgr.login.j_createRole) return;
    this.playerName = this.edit1.GetText();
    if (this.playerName.length < nameLength.min) Mgr.tips.ShowNotice('名字长度不正确');
    else Mgr.login.SendReqCreateCharacterMessage(this.job, this.playerName);
  }

  ButtonChose(job: number): void {
    const isMan = job === man;
    this.job = job;
    this.sbtn1.SetButtonState(isMan ? 'check' : 'uncheck');
    this.sbtn2.SetButtonState(isMan ? 'uncheck' : 'check');
    this._PlaceSeal();
    this.imgMan.visible = isMan;
    this.imgGirl.visible = !isMan;
    for (const icon of [this.sexImg, this.sexImgB]) icon.SetUrl(`${art}btn/${isMan ? 'boy' : 'girl'}.png`);
    this._Verse().forEach((line, i) => line.SetImage(`${art}word/${(isMan ? 1 : 5) + i}.png`));
    this.nameImg.SetUrl(`${art}word/${isMan ? 'nan' : 'nv'}.png`, null, (frame) =>
      this.nameEff.setStencil(new Sprite(frame)),
    );
    this.ShowTextEffect();
    this._ComeIn();
  }

  private _Verse = (): MUIImage[] => [this.imgText1, this.imgText2, this.imgText3, this.imgText4];

  // What moves on the screen

  /** Light behind the hero, and mist that wanders over the ground. */
  private _AddAir(): void {
    const air = this._air;
    air.setPosition(this.width / 2, 0);
    this.addChild(air, -5);
    this._light = Picture('image/light.png', air, 0, 410);
    for (const [x, y, wide, seconds] of mists) {
      const mist = Picture('image/mist.png', air, x, y);
      mist.setScale(wide, 1.3);
      mist.opacity = 150;
      mist.runAction(forever(sequence(moveTo(seconds, -x, y), moveTo(seconds, x, y))));
    }
  }

  /** Who is chosen enters; the other is gone. */
  private _ComeIn(): void {
    const [chosen, other] = this.job === man ? [this.modelMan, this.modelGirl] : [this.modelGirl, this.modelMan];
    if (!chosen) return;
    other?.Leave();
    chosen.Enter();
    Mgr.gameSoundMgr.PlaySound(this.job === man ? '1_1' : '0_3', SoundType.Skill);
    this._light.stopAllActions();
    this._light.opacity = 0;
    this._light.setScale(0.7);
    this._light.runAction(together(fadeIn(0.9), ease(scaleTo(0.9, 1), curves.sineOut)));
  }

  /** The seal at the chosen button: strokes, rings, the sun with its sparks, and the word on it. */
  AddSexEffect(): void {
    const seal = this.buttonFirework;
    this.addChild(seal);
    for (const [x, y, across, along] of sealStrokes) Picture('btn/line.png', seal, x, y).setScale(across, along);
    Picture('btn/downbtn2.png', seal);
    const wave = Picture('btn/lineround.png', seal);
    wave.setScale(0.6);
    wave.opacity = 0;
    wave.runAction(forever(sequence(delay(6), fadeTo(0, 255), together(scaleTo(2, 1), fadeOut(2)), scaleTo(0, 0.6))));
    seal.addChild(this.sunBg);
    Picture('btn/downbtn1.png', seal);
    this.sexImgB = Picture('btn/boy.png', seal);
    this.sexImg = Picture('btn/boy.png', seal);
    this.sexImg.opacity = 0;
    this.sexImg.runAction(
      forever(sequence(delay(4), fadeTo(0, 255), together(scaleTo(0.5, 1.5), fadeOut(0.5)), scaleTo(0, 1))),
    );
  }

  /** Now and then light falls through the letters of the title word. */
  AddTextEffect(): void {
    const { imgAllText, imgName } = this;
    const at = [imgName.x + 50, imgName.y + 128 - titleDrop] as const;
    this.nameImg = Picture('word/nan.png', imgAllText, ...at);
    this.nameEff.setPosition(...at);
    imgAllText.addChild(this.nameEff);
    this.ray = Picture('image/ray.png', this.nameEff, 0, rayTop);
    this.ray.runAction(forever(sequence(delay(5), moveTo(4, 0, -rayTop), delay(1), moveTo(2, 0, rayTop))));
    imgName.removeFromParent();
  }

  ShowTextEffect(): void {
    const { nameImg, nameEff } = this;
    nameEff.visible = false;
    nameImg.stopAllActions();
    nameImg.opacity = 0;
    nameImg.setScale(1, 1.5);
    const lines = this._Verse();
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

  /** Line after line. */
  ShowFadeText([line, ...others]: MUIImage[]): void {
    if (!line) return;
    this.nameEff.visible = true;
    line.runAction(
      sequence(
        together(fadeIn(1), moveTo(1, line.initX, line.initY)),
        call(() => this.ShowFadeText(others)),
      ),
    );
  }

  override OnShow(): void {
    super.OnShow();
    // Who has gone back finds his name again; somebody else gets one of his own.
    const account = GameConfig.current?.USER_NAME ?? '';
    if (account !== this._account) this.DrawName();
    this._account = account;
    Mgr.uiMgr.HidePanelByType('DengLuPanelExt');
    Mgr.login.PutBackgroundInto(this);
    this.InitPosition();
    this.ShowTextEffect();
    this.timerId = TimerUtil.TimeUpdate(this.OnFrame, this, tick);
    this.modelMan ??= Figure(firstHero, this.imgMan);
    this.modelGirl ??= Figure(6, this.imgGirl);
    this._ComeIn();
    // Nobody looks at the second before he has seen the first.
    this.runAction(
      sequence(
        delay(glance),
        call(() => this.modelGirl?.Prepare()),
      ),
    );
    this.btnEff ??= Animation(8, this.btnCreate, this.btnCreate.width / 2, this.btnCreate.height / 2);
  }

  override OnHide(): void {
    super.OnHide();
    TimerUtil.ClearTimeUpdate(this.timerId);
    for (const animation of [this.modelMan, this.modelGirl, this.btnEff, ...this.flowerList]) animation?.Dispose();
    this.modelMan = this.modelGirl = null;
    this.btnEff = null;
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

  /** A spark flies out from behind the sun. */
  RunSunEffect(): void {
    const star = this.starList.pop() ?? Picture('btn/star.png', this.sunBg);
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

  /** A leaf or a petal drifts across the whole window. */
  AddFlower(): void {
    const { width, height } = winSize;
    const top = 700 - (height - 1000) / 2;
    const kind = this.job === man ? leaf : petal;
    const flower = this.flowerList.pop() ?? Animation(kind, this, 0, top, 5);
    flower.SetResUrlBase(PartUrl(kind));
    flower.DoAction('stand5', 5, EnumDefaultResType.NONE);
    const x = Math.random() * 1334 - (width - 1650) / 2;
    const y = Math.random() * 500 - 100 - (height - 1000) / 2;
    flower.setPosition(x - Math.random() * 400, flower.y);
    flower.setScale(0.3 + Math.random() * 0.5);
    flower.opacity = 50 + Math.random() * 200;
    const sunk = y - Math.abs(800 - y) * 0.2;
    flower.runAction(
      sequence(
        moveTo(2.5 + Math.random() * 2.5, x, y),
        together(fadeOut(1), moveTo(1, x + Math.random() * 100, sunk)),
        call(() => {
          flower.y = top;
          this.flowerList.push(flower);
        }),
      ),
    );
  }
}
