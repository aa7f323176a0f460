import { EnumAttribute } from '#game/data/attributeIds';
import { Q_resline_skills } from '#game/data/bean/growthLines';
import { lineNames } from '#game/data/lineNames';
import { Mgr } from '#game/main/mgr';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { lineFunctions } from '#game/ways/lineFunctions';
import { LineState } from './lineState';
import { MaterialOf, maxLineSkillLevel, PricesOf, RowOf } from './lineSteps';
import {
  ReqReslineIllusionToGameMessage,
  ReqReslineSkillUpByModelidToGameMessage,
  ReqReslineStratumUpToGameMessage,
  ReqSendReslineInfoToGameMessage,
} from './reslineMessages';

const foremost: readonly number[] = [EnumAttribute.MAX_BASEHP, EnumAttribute.DEFEND, EnumAttribute.ATTACK];
const CountOf = (model: number): number => Mgr.backpack.GetOwned(model);

/** One growth line of the player: what it is called, what can be done with it now, and the requests that do it. */
export class SubReslineMgr extends LineState {
  GetResLineName = (): string => lineNames[this.type]?.name ?? '未知资源线名称';
  GetResLineEquipName = (): readonly string[] => lineNames[this.type]?.slots ?? [];

  /** What it gives, as many as a screen has places for: attack, defence and life before whatever else. */
  get attributes(): number[] {
    const gives = [...this.GetAtt(0, 1, 0).keys()];
    return gives.sort((a, b) => foremost.indexOf(b) - foremost.indexOf(a) || a - b).slice(0, 3);
  }

  IsOpenFunc(): boolean {
    const id = lineFunctions[this.type];
    return Boolean(id) && BtnGroupUtil.IsFunctionOpen(Math.floor(id / 100), id % 100);
  }

  /** Without enough to feed it, or with a blessing that would be lost before one has begun in earnest. */
  IsShortMaterial(isGoldIgnored = true): boolean {
    const { row } = this;
    if (!row) return true;
    const material = MaterialOf(row, CountOf);
    if (material !== row.q_up_item_id) return false;
    const missing = row.q_up_item_num - CountOf(material);
    if (missing > 0) return isGoldIgnored || !this.GetReslineMainPanel()?._isAutoBuyItem || !this.MoneyFor(missing);
    return row.q_reset_time > 0 && !this.nowBlessnum;
  }

  /** What pays for so many that are missing; 0 where there isn't enough of any money. */
  MoneyFor(missing: number): number {
    return this.prices.find(([money, price]) => CountOf(money) >= price * missing)?.[0] ?? 0;
  }

  /** What one of its material costs, in either gold. */
  get prices(): [money: number, price: number][] {
    const Ask = (shop: number, offer: number) => Mgr.shop.GetShopItemVoDatas(offer, shop)[0]?.price;
    return this.row ? PricesOf(this.row, Ask) : [];
  }

  /** One more level, and the books for it are there. */
  IsSkillReady(skill: number): boolean {
    const level = this.GetSysSkillLev(skill);
    const cost = level > 0 && level < maxLineSkillLevel ? Q_resline_skills.Get(`${skill}_${level}`) : undefined;
    // Books are read whatever their date.
    return !!cost && Mgr.backpack.GetItemNumber(cost.q_item) >= cost.q_item_num;
  }

  IsResSkillEnableUp(): boolean {
    return this.GetSkillArray().some(([, skill]) => this.IsSkillReady(skill));
  }

  IsPillReady(which: number): boolean {
    const [pill, most] = this.GetDanDataArr()[which];
    return pill > 0 && CountOf(pill) > 0 && this.GetDanNumArr()[which] < most;
  }

  IsDanUsable(): boolean {
    return this.IsPillReady(0) || this.IsPillReady(1);
  }

  IsEnableUpgrade(isGoldIgnored = true): boolean {
    const { row } = this;
    if (!row || row.q_ismax || row.q_up_figure_level > Mgr.player.mainPlayer.attributeData.level) return false;
    return !this.IsShortMaterial(isGoldIgnored);
  }

  /** Whether anything can be done for it. */
  IsEnableUp(isGoldIgnored = true): boolean {
    if (!RowOf(this.type, this.step)) return false;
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
