import type { Long } from '#engine/net/long';
import { Q_melt_attribute } from '#game/data/bean/forging';
import { Mgr } from '#game/main/mgr';
import { DuanzaoTypeEnum } from '#game/module/refining/forgePages';
import {
  ReqMeltingToGameMessage,
  ReqOpenMeltingToGameMessage,
  type ResMeltingInfoToClientMessage,
} from './meltingMessages';
import type { RonglianMainExt } from './ronglianMainExt';

/** Level of melting (熔炼), and the experience within this level. */
interface MeltingProgress {
  level: number;
  exp: number;
}

/** True if the top level is reached and its bar is full. */
const IsMeltingMaxed = ({ level, exp }: MeltingProgress): boolean =>
  !Q_melt_attribute.Get(level + 1) && exp >= (Q_melt_attribute.Get(level)?.q_exp ?? 0);

/** Returns all experience from melting, including that of earlier levels. */
const TotalMeltingExp = ({ level, exp }: MeltingProgress): number =>
  Q_melt_attribute.GetList().reduce((total, row) => total + (row.q_level < level ? row.q_exp : 0), exp);

/** Melting (熔炼): old gear raises a level that gives the player attributes. */
export class MeltingModMgr {
  /** Null until the server has sent it. */
  progress: MeltingProgress | null = null;
  /** Whether the player is asked before precious gear is melted. */
  isTips = true;
  /** Whether drops that are of no use are melted at once. */
  isAutoMelting = false;
  /** Requests of automatic melting, whose gain isn't announced. */
  private readonly _automaticRequests = new WeakSet<ReqMeltingToGameMessage>();

  Reset(): void {
    this.progress = null;
  }

  RecvResMeltingInfoToClientMessage({ meltingLevel, meltingExp }: ResMeltingInfoToClientMessage): void {
    const previousProgress = this.progress ?? { level: 0, exp: 0 };
    this.progress = { level: meltingLevel, exp: meltingExp };
    const expGain = TotalMeltingExp(this.progress) - TotalMeltingExp(previousProgress);
    const request = Mgr.msgMgr.requests.GetAnswered(ReqMeltingToGameMessage);
    const isMelted =
      !!request && !this._automaticRequests.has(request) && (expGain > 0 || IsMeltingMaxed(this.progress));
    if (isMelted) Mgr.tips.ShowNotice(expGain ? `熔炼成功，获得${expGain}点熔炼值` : '熔炼成功，熔炼等级已至最高');
    Mgr.uiMgr
      .GetPanelByType('DuanzaoPanelExt')
      ?.GetPage<RonglianMainExt>(DuanzaoTypeEnum.EQUIP_MELTING)
      ?.UpdateMelting(isMelted ? expGain : null, previousProgress.level);
  }

  SendReqMeltingToGameMessage(itemList: Long[], isAutomatic = false): void {
    const request = new ReqMeltingToGameMessage({ itemList });
    if (isAutomatic) this._automaticRequests.add(request);
    Mgr.msgMgr.Send(request);
  }

  SendReqOpenMeltingToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqOpenMeltingToGameMessage());
  }
}
