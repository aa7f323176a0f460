import { EnumAttribute } from '#game/data/attributeIds';
import { Q_resline_skills } from '#game/data/bean/growthLines';
import { EnumResline } from '#game/data/enumResline';
import { Extra } from '#game/data/extras';
import { lineNames } from '#game/data/lineNames';
import { Mgr } from '#game/main/mgr';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { lineAdvanceIds, lineFeatureIds } from '#game/ways/lineFunctions';
import { LineState } from './lineState';
import { LineMaterialOf, LineMaterialPrices, LineStepRow, maxLineSkillLevel } from './lineSteps';
import {
  ReqReslineIllusionToGameMessage,
  ReqReslineSkillUpByModelidToGameMessage,
  ReqReslineStratumUpToGameMessage,
  ReqSendReslineInfoToGameMessage,
} from './reslineMessages';

/** Attributes that are listed first, in reverse order. */
const firstListedAttributes: readonly number[] = [EnumAttribute.MAX_BASEHP, EnumAttribute.DEFEND, EnumAttribute.ATTACK];
const OwnedCountOf = (model: number): number => Mgr.backpack.GetOwnedAmount(model);
const IsFeatureOpen = (id = 0): boolean => BtnGroupUtil.IsFunctionOpen(Math.floor(id / 100), id % 100);

/** One growth line of the player: its names, the checks for its red dots, and its requests. */
export class SubReslineMgr extends LineState {
  GetResLineName = (): string => lineNames[this.type]?.name ?? '未知资源线名称';
  GetResLineEquipName = (): readonly string[] => lineNames[this.type]?.slotNames ?? [];

  /** Up to three attributes of the line, as many as screens have room for. Attack, defence and HP come first. */
  get attributes(): number[] {
    const ranks = Array.from({ length: this.GetMaxLayer() }, (_, i) => i + 1);
    return [...new Set(ranks.flatMap((rank) => [...this.GetAtt(0, rank, 0).keys()]))]
      .sort((a, b) => firstListedAttributes.indexOf(b) - firstListedAttributes.indexOf(a) || a - b)
      .slice(0, 3);
  }

  IsOpenFunc(): boolean {
    return IsFeatureOpen(lineFeatureIds[this.type]);
  }

  /** True if the line's page is open, where it is advanced. The page may open at another level than the line. */
  IsPageOpen(): boolean {
    if (this.type === EnumResline.SHUTONG && !Extra('bookBoyLinePage')) return false;
    return IsFeatureOpen(lineAdvanceIds[this.type] ?? lineFeatureIds[this.type]);
  }

  /**
   * Returns the rank of the look to put on: the one worn last, but the newest after a new rank, or if the line has no
   * page where the player could choose.
   */
  GetOwnLook(): number {
    return (this.IsPageOpen() && !this.hasNewLook && this.GetLastEquipModelId()) || this.GetLayer();
  }

  /**
   * True if the player can't advance the line now: the material is missing, or a blessing that expires would begin with
   * this try.
   */
  IsShortMaterial(isGoldIgnored = true): boolean {
    const { row } = this;
    if (!row) return true;
    const material = LineMaterialOf(row, OwnedCountOf);
    if (material !== row.q_up_item_id) return false;
    const missingCount = row.q_up_item_num - OwnedCountOf(material);
    if (missingCount > 0)
      return isGoldIgnored || !this.GetReslineMainPanel()?._isAutoBuyItem || !this.CurrencyFor(missingCount);
    return row.q_reset_time > 0 && !this.nowBlessnum;
  }

  /** Returns the currency that can pay for the missing materials; 0 if none suffices. */
  CurrencyFor(missing: number): number {
    return this.materialPrices.find(([money, price]) => OwnedCountOf(money) >= price * missing)?.[0] ?? 0;
  }

  /** The price of one material in bound gold and in gold, as far as shops sell it. */
  get materialPrices(): [money: number, price: number][] {
    const FindPrice = (shop: number, offer: number) => Mgr.shop.GetShopItemVoDatas(offer, shop)[0]?.price;
    return this.row ? LineMaterialPrices(this.row, FindPrice) : [];
  }

  /** True if the skill can level up and the bag holds the books for it. */
  CanLevelUpSkill(skill: number): boolean {
    const level = this.GetSysSkillLev(skill);
    const cost = level > 0 && level < maxLineSkillLevel ? Q_resline_skills.Get(`${skill}_${level}`) : undefined;
    // Expired books can be used, too.
    return !!cost && Mgr.backpack.GetItemNumber(cost.q_item) >= cost.q_item_num;
  }

  IsResSkillEnableUp(): boolean {
    return this.GetSkillArray().some(([, skill]) => this.CanLevelUpSkill(skill));
  }

  CanUsePill(pillIndex: number): boolean {
    const [pill, maxCount] = this.GetDanDataArr()[pillIndex];
    return pill > 0 && OwnedCountOf(pill) > 0 && this.GetDanNumArr()[pillIndex] < maxCount;
  }

  IsDanUsable(): boolean {
    return this.CanUsePill(0) || this.CanUsePill(1);
  }

  IsEnableUpgrade(isGoldIgnored = true): boolean {
    const { row } = this;
    if (!row || row.q_ismax || row.q_up_figure_level > Mgr.player.mainPlayer.attributeData.level) return false;
    return !this.IsShortMaterial(isGoldIgnored);
  }

  /** True if the line, one of its skills or its pills can be used now. The red dot shows this. */
  IsEnableUp(isGoldIgnored = true): boolean {
    if (!LineStepRow(this.type, this.step)) return false;
    return this.IsEnableUpgrade(isGoldIgnored) || this.IsResSkillEnableUp() || this.IsDanUsable();
  }

  SendReqSendReslineInfoToGameMessage(reslineModelid = 0): void {
    Mgr.msgMgr.Send(new ReqSendReslineInfoToGameMessage({ reslineType: this.type, reslineModelid }));
  }

  SendReqReslineStratumUpToGameMessage(costType = 0, autoUp = 0): void {
    Mgr.msgMgr.Send(new ReqReslineStratumUpToGameMessage({ reslineType: this.type, costType, autoUp }));
  }

  SendReqReslineIllusionToGameMessage(reslineModelid: number): void {
    Mgr.msgMgr.Send(new ReqReslineIllusionToGameMessage({ reslineType: this.type, reslineModelid }));
  }

  SendReqReslineSkillUpByModelidToGameMessage(skillModelId: number, type: number): void {
    Mgr.msgMgr.Send(new ReqReslineSkillUpByModelidToGameMessage({ reslineType: this.type, type, skillModelId }));
  }
}
