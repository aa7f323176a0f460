import { Mgr } from '#game/main/mgr';
import { ReqFightPowerToServerMessage, type ResFightPowerToClientMessage } from './fightpowerMessages';

/** How strong the player is, in one number; and what attributes are worth in it. */
export class FightpowerModMgr {
  fightPower = 0;

  /** What lies between two people is no gain. */
  Reset(): void {
    this.fightPower = 0;
  }

  SendReqFightPowerToServerMessage(): void {
    Mgr.msgMgr.Send(new ReqFightPowerToServerMessage());
  }

  RecvResFightPowerToClientMessage({ playerId, fightPower }: ResFightPowerToClientMessage): void {
    if (!playerId.Equal(Mgr.player.mainPlayer.sid)) return;
    const before = this.fightPower;
    this.fightPower = fightPower;
    if (before && before < fightPower) Mgr.tips.ShowFightpowerChange(fightPower - before);
    Mgr.player.UpdateFightPower();
    if (before !== fightPower) Mgr.uiMgr.RefreshWindows();
    // Ranks are for the strong.
    Mgr.title.rank.Changed();
  }

  /** Of a table's text: {attribute:value,...}. */
  GetFightPower(text: string | null | undefined): number {
    return this.GetFightPowerExt(text);
  }

  /** Each attribute raised by its ratio, in ten-thousandths. */
  GetFightPowerExt(text: string | null | undefined, ratioMap?: Readonly<Record<string, number>> | null): number {
    let sum = 0;
    for (const pair of (text ?? '').slice(1, -1).split(',')) {
      const [id, value] = pair.split(':');
      const power = Mgr.attributeMgr.GetAttributeRate(id) * Number(value);
      if (power) sum += power * (1 + (ratioMap?.[id] ?? 0) / 10000);
    }
    return sum;
  }
}
