import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { SoundType } from '#game/base/sound/soundType';
import { Mgr } from '#game/main/mgr';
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
import { type LineModel, LineModelOf } from './rideLook';
import type { SubReslineMgr } from './subReslineMgr';

const modelScale = 0.78;
const starCloseSeconds = 2.6;
/** Distance from one attribute to the next. */
const attributePitchPx = 224;
/** Opacity of blinking numbers at their weakest: still legible. */
const minBlinkOpacity = 110;

/** Plays the appearance of a node, which shrinks from twice its size. */
function PlayStamp(node: Node, delaySeconds: number, endScale = 1): void {
  node.stopAllActions();
  node.opacity = 0;
  node.scale = endScale * 2;
  node.runAction(sequence(delay(delaySeconds), together(fadeIn(0.12), ease(scaleTo(0.24, endScale), curves.backOut))));
}

/** Announces that a growth line has advanced. It closes by itself after a new star, and stays open after a new rank. */
export class JinJieMainExt extends JinJieMain {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _model: LineModel | null = null;

  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    this.OnClick(() => this._HideAnnouncement());
    this.btnYes.OnClick(() => this._HideAnnouncement());
    for (const part of [this.imgLight, this.imgMoon, this.imgBird, this.imgTitle]) {
      part.setAnchor(0.5, 0.5);
      part.setPosition(part.x + part.width / 2, part.y + part.height / 2);
    }
  }

  private _HideAnnouncement = (): void => Mgr.uiMgr.HidePanel(this);

  SetData(type: number): void {
    const line = Mgr.resline.GetMgrByType(type);
    const rank = line.GetLayer();
    // The page may show another rank, whose stars `GetCurShowStars` returns.
    const star = line.GetStars();
    this._ShowModel(type, rank);
    this._ShowAttributes(line, rank, star);
    const rankText = `${TextUtil.GetReslineLayerName(rank)}${star ? `${star}星` : ''}`;
    this.labName.SetText(`${line.GetLookName()} · ${rankText}`);
    this.imgTitle.SetImage(`other/jinjie/word/${star ? 'star' : 'risen'}.png`);
    this._PlayAppearance(star > 0);
  }

  private _PlayAppearance(isStar: boolean): void {
    Mgr.gameSoundMgr.PlaySound(isStar ? 'obtain2' : 'advance', SoundType.UI);
    this.imgBird.visible = this.btnYes.visible = !isStar;
    PlayStamp(this.imgTitle, 0.2);
    PlayStamp(this.imgMoon, 0);
    if (!isStar) PlayStamp(this.imgBird, 0.08);
    this.imgLight.stopAllActions();
    this.imgLight.runAction(forever(rotateBy(24, 360)));
    this.stopAllActions();
    if (isStar) this.runAction(sequence(delay(starCloseSeconds), call(this._HideAnnouncement)));
    else MainButtonLight.ShowLight(this.btnYes);
  }

  private _ShowModel(type: number, rank: number): void {
    this._model?.Dispose();
    this._model = LineModelOf(type, rank);
    const { width } = this.imgModel;
    this._model.setPosition(width / 2, -60);
    this._model.opacity = 0;
    this._model.setScale(modelScale * 0.7);
    this._model.runAction(
      together(fadeTo(0.3, 255), ease(scaleTo(0.4, modelScale), curves.backOut), moveTo(0.4, width / 2, 0)),
    );
    this.imgModel.addChild(this._model);
  }

  /** Shows combat power and attributes side by side. The gains since the last step blink a few times. */
  private _ShowAttributes(line: SubReslineMgr, rank: number, star: number): void {
    const attributes = line.GetAtt(0, rank, star);
    const previousAttributes = star ? line.GetAtt(0, rank, star - 1) : line.GetLastAtt();
    const power = line.CombatPowerAt(rank, star);
    const powerBefore = star ? line.CombatPowerAt(rank, star - 1) : line.GetLastFighting();
    const columns = [
      ['战力', power, power - powerBefore, String] as const,
      ...line.attributes.map((type) => {
        const value = attributes.get(type) ?? 0;
        const FormatValue = (amount: number) => ItemTexts.GetValueByAttrType(type, amount);
        return [
          ItemTexts.GetStrByAttrType(type),
          value,
          value - (previousAttributes?.get(type) ?? 0),
          FormatValue,
        ] as const;
      }),
    ];
    const columnViews = [
      [this.panNumber1, this.labWords1, this.labFight, this.labFight1, this.imgUp],
      [this.panNumber2, this.labWords2, this.labAtk1, this.labAtk11, this.imgUp1],
      [this.panNumber3, this.labWords3, this.labDef1, this.labAtk111, this.imgUp11],
      [this.panNumber4, this.labWords4, this.labHp1, this.labAtk1111, this.imgUp111],
    ] as const;
    for (const [i, [panel, nameLabel, valueLabel, gainLabel, arrow]] of columnViews.entries()) {
      panel.visible = i < columns.length;
      if (!panel.visible) continue;
      const [name, value, difference, FormatValue] = columns[i];
      panel.x = (this.width - columns.length * attributePitchPx) / 2 + i * attributePitchPx;
      nameLabel.SetText(name);
      valueLabel.SetText(FormatValue(value));
      gainLabel.SetText(`+${FormatValue(difference)}`);
      for (const part of [gainLabel, arrow]) {
        part.stopAllActions();
        part.visible = previousAttributes !== null && difference > 0;
        part.opacity = 255;
        if (part.visible) part.runAction(repeat(sequence(fadeTo(0.5, minBlinkOpacity), fadeIn(0.5)), 3));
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
