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
  state: MeltingProgress = { level: 0, exp: 0 };
  /** Whether the player is asked before precious gear is melted. */
  isTips = true;
  /** Whether drops that are of no use are melted at once. */
  isAutoMelting = false;

  Reset(): void {
    this.state = { level: 0, exp: 0 };
    this.isTips = true;
    this.isAutoMelting = false;
  }

  RecvResMeltingInfoToClientMessage({ meltingLevel, meltingExp }: ResMeltingInfoToClientMessage): void {
    const before = this.state;
    this.state = { level: meltingLevel, exp: meltingExp };
    const gain = TotalMeltingExp(this.state) - TotalMeltingExp(before);
    const isMelted =
      !!Mgr.msgMgr.requests.GetAnswered(ReqMeltingToGameMessage) && (gain > 0 || IsMeltingMaxed(this.state));
    if (isMelted) Mgr.tips.ShowNotice(gain ? `熔炼成功，获得${gain}点熔炼值` : '熔炼成功，熔炼等级已至最高');
    Mgr.uiMgr
      .GetPanelByType('DuanzaoPanelExt')
      ?.GetPage<RonglianMainExt>(DuanzaoTypeEnum.EQUIP_MELTING)
      ?.UpdateMelting(isMelted ? gain : null, before.level);
  }

  SendReqMeltingToGameMessage(itemList: Long[]): void {
    Mgr.msgMgr.Send(new ReqMeltingToGameMessage({ itemList }));
  }

  SendReqOpenMeltingToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqOpenMeltingToGameMessage());
  }
}
