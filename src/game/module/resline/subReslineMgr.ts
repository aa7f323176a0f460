import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { MaterialOf, RowOf, type Step } from './lineSteps';
import {
  ReqReslineIllusionToGameMessage,
  ReqReslineStratumUpToGameMessage,
  ReqSendReslineInfoToGameMessage,
  ReslineDataInfo,
} from './reslineMessages';

const dayLength = 86_400;

/** What the player has of one growth line. */
export class SubReslineMgr {
  info = new ReslineDataInfo();
  /** The layer that its page looks at. */
  curShowLayer = 0;
  private _isOpened = false;

  constructor(readonly type: number) {}

  IsOpenedOnServer = (): boolean => this._isOpened;
  GetLayer = (): number => this.info.reslineModelId;
  GetStars = (): number => this.info.reslineStar;
  GetEquip = () => this.info.equips;
  /** 0 while the look is taken off. */
  GetEquipModelId = (): number => Math.max(0, this.info.rideReslineModelId);
  GetLastEquipModelId = (): number => Math.abs(this.info.rideReslineModelId);

  get step(): Step {
    return { layer: this.GetLayer(), star: this.GetStars() };
  }

  /** When the blessing is lost, in seconds since 1970; 0 if it stays. */
  get clearDate(): number {
    const { exp, advanceTime } = this.info;
    return exp && RowOf(this.type, this.step)?.q_reset_time ? advanceTime + dayLength : 0;
  }

  /** Whether feeding it now would do something. */
  IsEnableUp(_isCheckGold = false): boolean {
    const row = this._isOpened && RowOf(this.type, this.step);
    if (!row || row.q_ismax || row.q_up_figure_level > Mgr.player.mainPlayer.attributeData.level) return false;
    const CountOf = (model: number) => Mgr.backpack.GetItemNumber(model);
    return CountOf(MaterialOf(row, CountOf)) >= row.q_up_item_num;
  }

  RecAllInfoToClient(info: ReslineDataInfo): void {
    this.info = info;
    this.curShowLayer = info.reslineModelId;
    this.RecReslineAddToClient();
  }

  /** The companion's button waits for this. */
  RecReslineAddToClient(): void {
    if (this._isOpened) return;
    this._isOpened = true;
    if (this.type === EnumResline.SHUTONG) BtnGroupUtil.MainPlayerLevelUpHandler();
  }

  SendReqSendReslineInfoToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqSendReslineInfoToGameMessage({ reslineType: this.type }));
  }

  SendReqReslineStratumUpToGameMessage(costType = 0, autoUp = 0): void {
    Mgr.msgMgr.Send(new ReqReslineStratumUpToGameMessage({ reslineType: this.type, costType, autoUp }));
  }

  SendReqReslineIllusionToGameMessage(reslineModelid: number): void {
    Mgr.msgMgr.Send(new ReqReslineIllusionToGameMessage({ reslineType: this.type, reslineModelid }));
  }
}
