import { DisplayObject } from '#engine/common/displayObject';
import { LoadMgr, LoadPriority_Common } from '#engine/loader/loadMgr';
import type { Widget } from '#engine/ui/base/widget';
import { call, forever, frames, repeat, sequence } from '#platform/action';
import { SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';

/** Keeps the pictures of its animation loaded until it is destroyed. */
class FramePlayer extends DisplayObject {
  private _urls!: string[];

  override Init(): void {
    this._urls = [];
  }

  LoadPictures(urls: string[], onLoaded: (pictures: SpriteFrame[]) => void): void {
    const pictures: SpriteFrame[] = [];
    let picturesLeft = urls.length;
    const OnPictureEnded = () => {
      if (--picturesLeft === 0 && !this.destroyed) onLoaded(pictures.filter(Boolean));
    };
    for (const [i, url] of urls.entries()) {
      this._urls.push(url);
      LoadMgr.LoadImage(url, this, LoadPriority_Common, {
        complete: (texture: Texture) => {
          pictures[i] = new SpriteFrame(texture);
          OnPictureEnded();
        },
        error: OnPictureEnded,
      });
    }
  }

  protected override release(): void {
    super.release();
    this.bDispose = true;
    for (const url of this._urls ?? []) LoadMgr.ReleaseCacheRes(url, this);
  }
}

/** Plays numbered pictures over a control. They are in the folder of the control's own picture. */
export class AnimationEffect {
  animalModel = 0;
  intervalTime = 0.1;
  ifRestorOriginalFrame = false;

  private constructor(
    readonly spr: Widget,
    readonly frames: number,
  ) {}

  static Create(spr: Widget, num: number): AnimationEffect {
    return new AnimationEffect(spr, num);
  }

  /** Seconds for each picture. */
  SetInterval(times: number): void {
    this.intervalTime = times;
  }

  /** Hides the animation at its end, instead of keeping its last picture. */
  SetOriginalFrame(): void {
    this.ifRestorOriginalFrame = true;
  }

  /** Sets how many times it plays; without a number above 0 it plays for ever. */
  SetAnimalModel(model?: number): void {
    this.animalModel = Math.max(0, model ?? 0);
  }

  Play(): void {
    const controlImage = this.spr.jsonobj?.images?.[0];
    if (!controlImage) return;
    const folder = controlImage.slice(0, controlImage.lastIndexOf('/'));
    const suffix = controlImage.slice(controlImage.lastIndexOf('.'));
    const urls = Array.from({ length: this.frames }, (_, i) => `res/ui/image/${folder}/${i + 1}${suffix}`);
    const player = new FramePlayer();
    player.setAnchor(0, 0);
    this.spr.addChild(player);
    player.LoadPictures(urls, (pictures) => {
      if (!pictures.length) return;
      const singlePass = frames(pictures, this.intervalTime);
      if (!this.animalModel) player.runAction(forever(singlePass));
      else
        player.runAction(
          sequence(
            repeat(singlePass, this.animalModel),
            call(() => {
              if (this.ifRestorOriginalFrame) player.frame = null;
            }),
          ),
        );
    });
  }
}
