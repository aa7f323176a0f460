/*
 * Shows a title at a fixed height in the stack above a head, either as an effect or as a picture
 * that may load later. `SetTitleShow` looks up the row, removes what was shown before and adds the
 * new node. `oTitleShow` holds the current node and decides how it has to be released.
 */
import { DisplayNode } from '#engine/common/displayNode';
import { UIRes } from '#engine/ui/base/uiRes';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { SkillEffect } from '#game/base/effect/skillEffect';
import { Q_title } from '#game/data/bean/appearance';
import { ResUrl } from '#game/resources/resUrl';
import { Sprite } from '#platform/sprite';
import { type Decor, EnumDecorTopIdx } from './sceneDecorLayout';

/** `q_art_type` of titles that are shown as an effect. */
const effectArtType = 1;
const offsetY = 10;

/** The title that a player has chosen, as a picture or an effect. */
export class SceneTitleBar extends DisplayNode implements Decor {
  oTitleShow!: Sprite | null;
  _titleData!: Q_title | null;
  titleId!: number;

  override Init(): void {
    super.Init();
    this.name = 'SceneTitleBar';
    this.oTitleShow = null;
    this._titleData = null;
    this.titleId = 0;
  }

  GetWidth(): number {
    return 0;
  }

  GetHeight(): number {
    return 40;
  }

  GetSortIdx(): number {
    return EnumDecorTopIdx.Title;
  }

  SetTitleShow(titleId: number): void {
    const row = Q_title.Get(titleId);
    // An unknown id keeps the present title, and the same id again doesn't rebuild it.
    if (!row || this.bDispose || (titleId === this.titleId && this.oTitleShow)) return;
    this._titleData = row;
    this.titleId = titleId;
    // Must run before `oTitleShow` is set, or it would remove the new node and leave the old one.
    this._RemovePicture();
    const show =
      row.q_art_type === effectArtType
        ? EffectUtil.GetShowEffect(row.q_art ?? '', EffectUtil.ENUM_TYPE_UI, true, -1)
        : new Sprite();
    this.oTitleShow = show;
    show.setPosition(0, offsetY);
    this.addChild(show);
    if (row.q_art_type !== effectArtType && row.q_art)
      UIRes.ApplyWhenLoaded(ResUrl.GetTitleUrl(row), show, (frame) => {
        // Uses the captured `show`, not `this.oTitleShow`, so a picture that loads late can't
        // appear on a newer title.
        show.frame = frame;
      });
  }

  private _RemovePicture(): void {
    // Effects go back through `SkillEffect.Delete`, while plain sprites are destroyed directly.
    if (this.oTitleShow instanceof SkillEffect) SkillEffect.Delete(this.oTitleShow);
    else this.oTitleShow?.destroy();
    this.oTitleShow = null;
  }

  override Dispose(): void {
    this._RemovePicture();
    super.Dispose();
  }
}
