import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { UIPicture } from '#engine/ui/base/uiPicture';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { SkillEffect } from '#game/base/effect/skillEffect';
import { EnumAttribute } from '#game/data/attributeIds';
import type { Q_title } from '#game/data/bean/appearance';
import { ChenghaoTipsPanel } from '#game/ui/tips';
import { ParseUtil } from '#game/utils/parseUtil';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';

function Picture(name: string): UIPicture {
  const picture = new UIPicture();
  picture.setAnchor(0.5, 0.5);
  picture.SetUrl(`other/zhujiemian/chenghao/${name}.png`);
  return picture;
}

/** All about one title. */
export class ChenghaoTipsPanelExt extends ChenghaoTipsPanel {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  /** The title as it is worn. */
  showModel: Node | null = null;

  override Init(): void {
    super.Init();
    this.layoutCom.layoutType = JXLAYOUT_C;
    this.imgTitle1.visible = false;
    this.imgTitle.opacity = 110;
  }

  UpdateInformation({ q_name, q_introduce, q_art, q_art_type, q_attribute }: Q_title): void {
    this.labName.SetString(TextUtil.RemoveHTMLTag(q_name));
    this.labCue.SetString(q_introduce ?? '');
    this._ShowTitle(q_art ?? '', q_art_type === 1);
    const bonuses = new Map(ParseUtil.ReadAttributes(q_attribute).map(({ type, value }) => [type, value]));
    const Bonus = (type: number) => `+${bonuses.get(type) ?? 0}`;
    this.labGongji1.SetString(Bonus(EnumAttribute.ATTACK));
    this.labFangyu1.SetString(Bonus(EnumAttribute.DEFEND));
    this.labHp1.SetString(Bonus(EnumAttribute.MAX_BASEHP));
  }

  /** Titles are pictures, or effects that play on. */
  private _ShowTitle(art: string, isEffect: boolean): void {
    if (this.showModel instanceof SkillEffect) SkillEffect.Delete(this.showModel);
    else this.showModel?.destroy();
    this.showModel = isEffect ? EffectUtil.GetShowEffect(art, EffectUtil.ENUM_TYPE_UI, true, -1) : Picture(art);
    this.showModel.setPosition(this.imgChenghao.width / 2, this.imgChenghao.height / 2);
    this.imgChenghao.addChild(this.showModel);
  }
}
