import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { SoundType } from '#game/base/sound/soundType';
import { Mgr } from '#game/main/mgr';
import { type LineModel, LineModelOf } from '#game/module/player/rideLook';
import { JinJieMain } from '#game/ui/growth';
import { ItemTexts } from '#game/utils/itemTexts';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { TextUtil } from '#game/utils/textUtil';
import {
  call,
  curves,
  delay,
  ease,
  fadeIn,
  fadeTo,
  forever,
  moveTo,
  repeat,
  rotateBy,
  scaleTo,
  sequence,
  together,
} from '#platform/action';
import type { Node } from '#platform/node';
import type { SubReslineMgr } from './subReslineMgr';

const size = 0.78;
const starStays = 2.6;
/** From one number to the next. */
const pitch = 224;
/** Numbers that blink can be read all the while. */
const dimmed = 110;

/** Strikes in from far too large. */
function Stamp(node: Node, wait: number, to = 1): void {
  node.stopAllActions();
  node.opacity = 0;
  node.scale = to * 2;
  node.runAction(sequence(delay(wait), together(fadeIn(0.12), ease(scaleTo(0.24, to), curves.backOut))));
}

/** A growth line has risen: a star goes by itself, a new look waits until it has been admired. */
export class JinJieMainExt extends JinJieMain {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _model: LineModel | null = null;

  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    this.OnClick(() => this._Leave());
    this.btnYes.OnClick(() => this._Leave());
    for (const part of [this.imgLight, this.imgMoon, this.imgBird, this.imgTitle]) {
      part.setAnchor(0.5, 0.5);
      part.setPosition(part.x + part.width / 2, part.y + part.height / 2);
    }
  }

  private _Leave = (): void => Mgr.uiMgr.HidePanel(this);

  SetData(type: number): void {
    const line = Mgr.resline.GetMgrByType(type);
    const [layer, star] = [line.GetLayer(), line.GetCurShowStars()];
    this._ShowLook(type, layer);
    this._ShowNumbers(line, layer, star);
    const rank = `${TextUtil.GetReslineLayerName(layer)}${star ? `${star}星` : ''}`;
    this.labName.SetText(`${line.GetLookName()} · ${rank}`);
    this.imgTitle.SetImage(`other/jinjie/word/${star ? 'star' : 'risen'}.png`);
    this._Strike(star > 0);
  }

  private _Strike(isStar: boolean): void {
    Mgr.gameSoundMgr.PlaySound(isStar ? 'obtain2' : 'advance', SoundType.UI);
    this.imgBird.visible = this.btnYes.visible = !isStar;
    Stamp(this.imgTitle, 0.2);
    Stamp(this.imgMoon, 0);
    if (!isStar) Stamp(this.imgBird, 0.08);
    this.imgLight.stopAllActions();
    this.imgLight.runAction(forever(rotateBy(24, 360)));
    this.stopAllActions();
    if (isStar) this.runAction(sequence(delay(starStays), call(this._Leave)));
    else MainButtonLight.ShowLight(this.btnYes);
  }

  private _ShowLook(type: number, layer: number): void {
    this._model?.Dispose();
    this._model = LineModelOf(type, layer);
    const { width } = this.imgModel;
    this._model.setPosition(width / 2, -60);
    this._model.opacity = 0;
    this._model.setScale(size * 0.7);
    this._model.runAction(
      together(fadeTo(0.3, 255), ease(scaleTo(0.4, size), curves.backOut), moveTo(0.4, width / 2, 0)),
    );
    this.imgModel.addChild(this._model);
  }

  /** What the line gives stands side by side; what a new layer has raised blinks a few times. */
  private _ShowNumbers(line: SubReslineMgr, layer: number, star: number): void {
    const now = line.GetAtt(0, layer, star);
    const before = star ? line.GetAtt(0, layer, star - 1) : line.GetLastAtt();
    const power = line.PowerAt(layer, star);
    const powerBefore = star ? line.PowerAt(layer, star - 1) : line.GetLastFighting();
    const numbers = [
      ['战力', power, power - powerBefore, String] as const,
      ...line.attributes.map((type) => {
        const value = now.get(type) ?? 0;
        const Shown = (amount: number) => ItemTexts.GetValueByAttrType(type, amount);
        return [ItemTexts.GetStrByAttrType(type), value, value - (before?.get(type) ?? 0), Shown] as const;
      }),
    ];
    const places = [
      [this.panNumber1, this.labWords1, this.labFight, this.labFight1, this.imgUp],
      [this.panNumber2, this.labWords2, this.labAtk1, this.labAtk11, this.imgUp1],
      [this.panNumber3, this.labWords3, this.labDef1, this.labAtk111, this.imgUp11],
      [this.panNumber4, this.labWords4, this.labHp1, this.labAtk1111, this.imgUp111],
    ] as const;
    for (const [i, [panel, words, label, gain, arrow]] of places.entries()) {
      panel.visible = i < numbers.length;
      if (!panel.visible) continue;
      const [name, value, difference, Shown] = numbers[i];
      panel.x = (this.width - numbers.length * pitch) / 2 + i * pitch;
      words.SetText(name);
      label.SetText(Shown(value));
      gain.SetText(`+${Shown(difference)}`);
      for (const part of [gain, arrow]) {
        part.stopAllActions();
        part.visible = before !== null && difference > 0;
        part.opacity = 255;
        if (part.visible) part.runAction(repeat(sequence(fadeTo(0.5, dimmed), fadeIn(0.5)), 3));
      }
    }
  }

  override OnHide(): void {
    super.OnHide();
    this.stopAllActions();
    this.imgLight.stopAllActions();
    MainButtonLight.HideLight(this.btnYes);
    this._model?.Dispose();
    this._model = null;
  }
}
