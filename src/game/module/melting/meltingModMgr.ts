import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { DuanzaoTypeEnum } from '#game/module/refining/forgePages';
import { IsMeltingMaxed, type MeltingProgress, TotalMeltingExp } from '#game/module/refining/meltRules';
import {
  ReqMeltingToGameMessage,
  ReqOpenMeltingToGameMessage,
  type ResMeltingInfoToClientMessage,
} from './meltingMessages';
import type { RonglianMainExt } from './ronglianMainExt';

/** Melting (熔炼): old gear raises a level that gives the player attributes. */
export class MeltingModMgr {
  progress: MeltingProgress = { level: 0, exp: 0 };
  /** Whether the player is asked before precious gear is melted. */
  isTips = true;
  /** Whether drops that are of no use are melted at once. */
  isAutoMelting = false;
  /** Requests of automatic melting, whose gain isn't announced. */
  private readonly _automaticRequests = new WeakSet<ReqMeltingToGameMessage>();

  Reset(): void {
    this.progress = { level: 0, exp: 0 };
    this.isTips = true;
    this.isAutoMelting = false;
  }

  RecvResMeltingInfoToClientMessage({ meltingLevel, meltingExp }: ResMeltingInfoToClientMessage): void {
    const previousProgress = this.progress;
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
