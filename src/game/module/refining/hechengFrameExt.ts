import { HechengFrame } from '#game/ui/smelt';

/** What a row of the recipe list shows. */
export interface RecipeRow {
  name: string;
  isGroup: boolean;
  /** True for the chosen recipe, and for the group that is unfolded. */
  isChosen: boolean;
  isComposable: boolean;
}

/** A row of the recipe list: one recipe, or the name of a group. */
export class HechengFrameExt extends HechengFrame {
  override Init(): void {
    super.Init();
    const { imgArrow: arrow } = this;
    arrow.setAnchor(0.5, 0.5);
    arrow.setPosition(arrow.x + arrow.width / 2, arrow.y + arrow.height / 2);
  }

  SetData({ name, isGroup, isChosen, isComposable }: RecipeRow): void {
    this.labCue.SetText(name);
    this.labCue.SetColor(isChosen && !isGroup ? '0x2b2622' : '0xfff3d6');
    this.imgGroup.opacity = isGroup ? 255 : 130;
    this.imgSelect.visible = isChosen && !isGroup;
    this.imgArrow.visible = isGroup;
    this.imgArrow.rotation = isChosen ? 90 : 0;
    this.imgTanhao.visible = isComposable;
  }
}
