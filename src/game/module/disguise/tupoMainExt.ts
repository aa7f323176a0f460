import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { EnumAttribute } from '#game/data/attributeIds';
import { Q_disguise, type Q_disguise_upgrade } from '#game/data/bean/disguise';
import { Mgr } from '#game/main/mgr';
import { ResUrl } from '#game/resources/resUrl';
import { TupoMain } from '#game/ui/disguise';
import { ItemTexts } from '#game/utils/itemTexts';
import { ParseUtil } from '#game/utils/parseUtil';
import { StepOf } from './disguiseModMgr';
import { starsPerRank } from './disguiseSteps';

const rankNumerals = '一二三四五六七八九十';
const { CRIT, CRIT_DAMAGE_BONUS } = EnumAttribute;

/** The dialog for the breakthrough to a disguise's next rank. */
export class TupoMainExt extends TupoMain {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  private _disguiseId = 0;

  override Init(): void {
    super.Init();
    this.btnCue.OnClick(() => {
      Mgr.disguise.SendReqDisguiseUpToGameMessage(this._disguiseId);
      Mgr.uiMgr.HidePanel(this);
    });
  }

  SetData(
    disguiseId: number,
    { q_level, q_attribute, q_item_upgrade: model, q_item_num: num }: Q_disguise_upgrade,
  ): void {
    this._disguiseId = disguiseId;
    this.imgIcon.SetImage(ResUrl.GetPictureUrl('other/head/yirong/', Q_disguise.Get(disguiseId)?.q_head));
    this.labjieshu.SetText(rankNumerals[q_level - 1] ? `${rankNumerals[q_level - 1]}阶` : '满阶');
    const attributes = new Map(ParseUtil.ReadAttributes(q_attribute).map(({ type, value }) => [type, value]));
    this.labCue1.SetText(`暴击伤害: +${(attributes.get(CRIT_DAMAGE_BONUS) ?? 0) / 100}%`);
    this.labCue2.SetText(`暴击值: +${attributes.get(CRIT) ?? 0}`);
    const heldCount = Mgr.backpack.GetItemNumber(model);
    const color = heldCount < num ? '#b5382a' : '#4c7a3a';
    this.labCue3.SetHtmlText(`所需：${ItemTexts.GetItemName(model)} <font color="${color}">${heldCount}/${num}</font>`);
    const info = Mgr.disguise.disguiseHashList.Get(disguiseId);
    const canBreakThrough = !!info && StepOf(info).star === starsPerRank;
    this.btnCue.SetEnabled(canBreakThrough);
    this.btnCue.SetTitleText(canBreakThrough ? '突破' : '点亮十星后突破');
  }
}
