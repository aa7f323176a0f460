import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { EnumAttribute } from '#game/data/attributeIds';
import type { Q_title } from '#game/data/bean/appearance';
import { CreateTitle, RemoveTitle } from '#game/module/title/titleShow';
import { ChenghaoTipsPanel } from '#game/ui/tips';
import { ParseUtil } from '#game/utils/parseUtil';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';

/** Tips of a title: its description and its attributes. */
export class ChenghaoTipsPanelExt extends ChenghaoTipsPanel {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  /** The title as it is shown above the player. */
  showModel: Node | null = null;

  override Init(): void {
    super.Init();
    this.imgTitle1.visible = false;
    this.imgTitle.opacity = 110;
  }

  UpdateInformation(row: Q_title): void {
    const { q_name, q_introduce, q_attribute } = row;
    this.labName.SetString(TextUtil.RemoveHTMLTag(q_name));
    this.labCue.SetString(q_introduce ?? '');
    this._ShowTitle(row);
    const bonuses = new Map(ParseUtil.ReadAttributes(q_attribute).map(({ type, value }) => [type, value]));
    const bonusText = (type: number) => TextUtil.Gain(bonuses.get(type));
    this.labGongji1.SetString(bonusText(EnumAttribute.ATTACK));
    this.labFangyu1.SetString(bonusText(EnumAttribute.DEFEND));
    this.labHp1.SetString(bonusText(EnumAttribute.MAX_BASEHP));
  }

  private _ShowTitle(row: Q_title): void {
    RemoveTitle(this.showModel);
    this.showModel = CreateTitle(row);
    this.showModel.setPosition(this.imgChenghao.width / 2, this.imgChenghao.height / 2);
    this.imgChenghao.addChild(this.showModel);
  }
}
