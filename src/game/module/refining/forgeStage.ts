import { GameFont } from '#engine/common/gameFont';
import type { MUIImage } from '#engine/ui/base/image';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { loadReleasable, SplitUrl, UIRes } from '#engine/ui/base/uiRes';
import { ParticleEffect } from '#game/base/effect/particleEffect';
import { SoundType } from '#game/base/sound/soundType';
import { Q_item } from '#game/data/bean/items';
import { EnumItemType } from '#game/data/enumItemType';
import { GridTypeEnum } from '#game/data/gridEnums';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { type ItemLike, ItemUtil } from '#game/utils/itemUtil';
import {
  curves,
  delay,
  ease,
  fadeTo,
  forever,
  hide,
  moveBy,
  moveTo,
  rotateBy,
  scaleTo,
  sequence,
  tintTo,
  together,
} from '#platform/action';
import { Node } from '#platform/node';
import { Text } from '#platform/text';

const forgeFolder = 'other/duanzhao';
/** Folders of large pictures by item type; the number of the gear slot follows. */
const gearFolders: Readonly<Record<number, string>> = {
  [EnumItemType.Equip]: 'other/zhuangbei',
  [EnumItemType.Equip_Shutong]: 'other/shutong',
};
const starUrl = `${forgeFolder}/image/effect/inlay/star.png`;
const smokeUrl = `${forgeFolder}/image/effect/inlay/fog.png`;
const sparkCount = 18;
const smokeCount = 5;
const successColor = 0xfff1c4;
const failureColor = 0xd8b7a8;

/** Returns the pictures that an item may have, the best first. Not all gear has a large one; the last is its icon. */
function PicturesOf(model: number): readonly string[] {
  const { q_type, q_kind, q_rank, q_job, q_location, q_tiny_icon } = Q_item.Get(model)!;
  const icon = `itemicon/${q_tiny_icon}.png`;
  if (q_type === EnumItemType.GEM) return [`other/baoshi/${q_location}-${q_rank}.png`, icon];
  const folder = gearFolders[q_type];
  if (!folder) return [icon];
  const ownPictures = q_job === 2 ? [`${folder}${q_kind}/${q_rank}-2.png`] : [];
  return [...ownPictures, `${folder}${q_kind}/${q_rank}.png`, icon];
}

/** Returns the key of a gear slot, for `ForgeStage`. */
export const SlotKey = (itemType: number, slot: number): string => `${itemType}/${slot}`;

/**
 * Returns the key of an item model, for `ForgeStage`: a gem is known by its model, a piece of gear by its slot, since
 * the next grade replaces it there.
 */
export function ItemKey(model: number): string {
  const row = Q_item.Get(model);
  return !row || row.q_type === EnumItemType.GEM ? `${model}` : SlotKey(row.q_type, row.q_kind);
}

/**
 * The images that every forge page has: the item, the light that turns behind it, and the two places where sparks and
 * mist appear.
 */
interface ForgeStageView {
  imgEffect: MUIImage;
  /** Shows the same picture. */
  imgGoal?: MUIImage;
  imgRond: MUIImage;
  imgEffect1: MUIImage;
  imgEffect2: MUIImage;
}

const CreatePicture = (url: string) => {
  const picture = new UIPicture();
  picture.setAnchor(0.5, 0.5);
  picture.SetUrl(url);
  picture.visible = false;
  return picture;
};

/** The large picture of the chosen item on a forge page, with the effects of a try and of its result. */
export class ForgeStage {
  private readonly _itemImage: MUIImage;
  private readonly _effectsLayer = new Node();
  private readonly _flashImage = CreatePicture('public/image/stage/halo.png');
  private readonly _sparkImages = Array.from({ length: sparkCount }, () => CreatePicture(starUrl));
  private readonly _smokeImages = Array.from({ length: smokeCount }, () => CreatePicture(smokeUrl));
  private readonly _messageText = new Text('', {
    font: GameFont.DEFAULT,
    size: 34,
    outline: { color: 0x2a120c, width: 3 },
  });
  private readonly _numberLabel = new MUIImageLabel();
  private readonly _particles: readonly ParticleEffect[];
  private _item: ItemLike | null = null;
  private _gridType: number = GridTypeEnum.SHOWITEM;
  /** Pictures of the shown item, see `PicturesOf`. */
  private _urls = '';
  /** Key of the shown item, see `ItemKey`. */
  private _itemKey = '';
  private readonly _centerPosition: { x: number; y: number };

  constructor(private readonly _view: ForgeStageView) {
    UIRes.LoadOtherRes(forgeFolder, loadReleasable);
    const { imgEffect, imgRond, imgEffect1, imgEffect2 } = _view;
    this._itemImage = imgEffect;
    this._itemImage.visible = false;
    for (const turningImage of [imgEffect, imgRond]) {
      turningImage.setAnchor(0.5, 0.5);
      turningImage.setPosition(turningImage.x + turningImage.width / 2, turningImage.y + turningImage.height / 2);
    }
    imgEffect.OnClick(() => ItemUtil.ShowTips(this._item, this._gridType));
    this._centerPosition = { x: imgEffect.x, y: imgEffect.y };
    this._flashImage.blend = 'add';
    this._numberLabel.SetImageUrl('public/num/might/0.png');
    this._numberLabel.visible = this._messageText.visible = false;
    this._effectsLayer.setPosition(this._centerPosition.x, this._centerPosition.y);
    for (const part of [
      this._flashImage,
      ...this._smokeImages,
      ...this._sparkImages,
      this._messageText,
      this._numberLabel,
    ])
      this._effectsLayer.addChild(part);
    imgEffect.parent!.addChild(this._effectsLayer, 30);

    const starParticles = ParticleEffect.Create(imgEffect1, starUrl, 1, 300, 120, 190);
    starParticles.SetFade(0.2, 0.6);
    starParticles.SetRadiusRandomShow();
    const mistParticles = ParticleEffect.Create(imgEffect2, smokeUrl, 4, 1500, 0, 180);
    mistParticles.SetFade(0.3, 0.7);
    mistParticles.SetMove(ParticleEffect.Normal);
    this._particles = [starParticles, mistParticles];
  }

  /** Starts the constant effects. Call it in `OnShow`, and `StopEffects` in `OnHide`. */
  StartEffects(): void {
    for (const particles of this._particles) particles.Play();
    this._view.imgRond.runAction(forever(rotateBy(24, 360)));
    this._FloatItem();
  }

  StopEffects(): void {
    for (const particles of this._particles) particles.Dispose();
    for (const part of [this._view.imgRond, this._itemImage]) part.stopAllActions();
    for (const part of this._effectsLayer.children) {
      part.stopAllActions();
      part.visible = false;
    }
  }

  private _FloatItem(): void {
    const piece = this._itemImage;
    piece.stopAllActions();
    piece.setPosition(this._centerPosition.x, this._centerPosition.y);
    piece.rotation = 0;
    piece.setScale(1);
    piece.color = 0xffffff;
    const FloatBy = (distancePx: number) => ease(moveBy(1.6, 0, distancePx), curves.sineInOut);
    piece.runAction(forever(sequence(FloatBy(8), FloatBy(-8))));
  }

  /**
   * Shows an item, or nothing. The pictures of each gear slot are loaded when they are needed; the old picture
   * disappears at once.
   */
  SetItem(item: ItemLike | null | undefined, gridType: number = GridTypeEnum.SHOWITEM): void {
    this._item = item ?? null;
    this._gridType = gridType;
    const pictures = item ? PicturesOf(item.itemModelId) : [];
    const urls = pictures.join();
    this._itemKey = item ? ItemKey(item.itemModelId) : '';
    if (urls === this._urls) return;
    this._urls = urls;
    this._itemImage.visible = false;
    if (!urls) return;
    const ShowImage = () => {
      if (this._itemImage.destroyed || this._urls !== urls) return;
      const picture = pictures.find((url) => UIRes.GetResByUrl(url)) ?? ResUrl.GetDefaultItemUrl();
      for (const image of [this._itemImage, this._view.imgGoal]) image?.SetImage(picture);
      this._itemImage.visible = true;
    };
    const [atlas] = SplitUrl(pictures[0]);
    if (pictures.length === 1) ShowImage();
    else UIRes.LoadOtherRes(atlas, { Callback: ShowImage, ErrCallback: ShowImage, waitsForServer: true });
  }

  // Effects of a try

  /** Plays the hammer's strike at the begin of a try. */
  PlayHammerStrike(): void {
    Mgr.gameSoundMgr.PlaySound('forge_strike', SoundType.UI);
    const piece = this._itemImage;
    piece.setScale(1);
    piece.runAction(sequence(ease(scaleTo(0.07, 1.06, 0.88), curves.quadOut), scaleTo(0.08, 1)));
    this._PlaySparks(8, 150, 0.35);
  }

  /** Shows the message as a notice, and returns true, if the item that the result is for isn't on screen. */
  private _ShowNoticeIfHidden(message: string, key: string): boolean {
    const isHidden = key !== this._itemKey || !this._view.imgRond.isVisibleInScene;
    if (isHidden) Mgr.tips.ShowNotice(message);
    return isHidden;
  }

  /** Plays a success. `number` appears in large digits; `subject` is the key of the item that the result is for. */
  ShowSuccess(message: string, { number = '', subject: key = this._itemKey } = {}): void {
    if (this._ShowNoticeIfHidden(message, key)) return;
    Mgr.gameSoundMgr.PlaySound('forge_success', SoundType.UI);
    this._FloatItem();
    this._itemImage.setScale(1.22);
    this._itemImage.runAction(ease(scaleTo(0.35, 1), curves.backOut));
    const flash = this._flashImage;
    this._ResetPart(flash);
    flash.setScale(0.4);
    flash.runAction(sequence(together(ease(scaleTo(0.45, 1.7), curves.quadOut), fadeTo(0.45, 0)), hide()));
    this._PlaySparks(sparkCount, 280, 0.6);
    this._ShowMessage(message, successColor, 20);
    if (number) this._ShowNumber(number);
  }

  /** Plays a failure: the item shakes, and smoke rises. */
  ShowFailure(message: string, key = this._itemKey): void {
    if (this._ShowNoticeIfHidden(message, key)) return;
    Mgr.gameSoundMgr.PlaySound('forge_fail', SoundType.UI);
    this._FloatItem();
    const piece = this._itemImage;
    piece.color = 0x5a4a4a;
    const ShakeBy = (distancePx: number) => moveBy(0.04, distancePx, 0);
    piece.runAction(sequence(ShakeBy(-12), ShakeBy(22), ShakeBy(-18), ShakeBy(12), ShakeBy(-4)));
    piece.runAction(tintTo(0.5, 0xffffff));
    for (const [i, smokeImage] of this._smokeImages.entries()) {
      this._ResetPart(smokeImage);
      smokeImage.color = 0x3a2e2c;
      smokeImage.setPosition((i - smokeCount / 2) * 46, -60);
      smokeImage.setScale(0.7);
      const riseAction = together(
        moveBy(0.9, (i - smokeCount / 2) * 14, 130 + 20 * (i % 3)),
        scaleTo(0.9, 1.7),
        fadeTo(0.9, 0),
      );
      smokeImage.runAction(sequence(riseAction, hide()));
    }
    this._ShowMessage(message, failureColor, -20);
  }

  private _ResetPart(part: Node): void {
    part.stopAllActions();
    part.visible = true;
    part.opacity = 255;
    part.setPosition(0, 0);
  }

  private _PlaySparks(count: number, maxDistancePx: number, seconds: number): void {
    for (const [i, sparkImage] of this._sparkImages.slice(0, count).entries()) {
      this._ResetPart(sparkImage);
      const angle = (i / count + Math.random() / count) * Math.PI * 2;
      const distancePx = maxDistancePx * (0.5 + Math.random() / 2);
      sparkImage.setPosition(Math.cos(angle) * 40, Math.sin(angle) * 40);
      sparkImage.setScale(1.2 + 1.6 * Math.random());
      const fly = ease(moveTo(seconds, Math.cos(angle) * distancePx, Math.sin(angle) * distancePx), curves.quadOut);
      sparkImage.runAction(sequence(together(fly, fadeTo(seconds, 0), scaleTo(seconds, 0.3)), hide()));
    }
  }

  private _ShowMessage(message: string, color: number, risePx: number): void {
    const text = this._messageText;
    text.text = message;
    text.textColor = color;
    this._ResetPart(text);
    text.setPosition(0, -188);
    text.runAction(sequence(ease(moveBy(0.25, 0, risePx), curves.quadOut), delay(0.5), fadeTo(0.3, 0), hide()));
  }

  /** Shows the reached level in large digits. */
  private _ShowNumber(number: string): void {
    const numberLabel = this._numberLabel;
    numberLabel.SetString(number);
    this._ResetPart(numberLabel);
    numberLabel.setPosition(-numberLabel.width / 2, 70);
    numberLabel.runAction(sequence(ease(moveBy(0.3, 0, 50), curves.backOut), delay(0.45), fadeTo(0.3, 0), hide()));
  }
}
