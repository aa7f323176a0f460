import { Mgr } from '#game/main/mgr';
import { ReqFightPowerToServerMessage, type ResFightPowerToClientMessage } from './fightpowerMessages';

/** The player's combat power, and that of attributes. */
export class FightpowerModMgr {
  fightPower = 0;

  SendReqFightPowerToServerMessage(): void {
    Mgr.msgMgr.Send(new ReqFightPowerToServerMessage());
  }

  RecvResFightPowerToClientMessage({ playerId, fightPower }: ResFightPowerToClientMessage): void {
    if (!playerId.Equal(Mgr.player.mainPlayer.sid)) return;
    const previousPower = this.fightPower;
    this.fightPower = fightPower;
    if (previousPower && previousPower < fightPower) Mgr.tips.ShowFightpowerChange(fightPower - previousPower);
    Mgr.player.UpdateFightPower();
    if (previousPower !== fightPower) Mgr.uiMgr.RefreshWindows();
    // Head titles require combat power.
    Mgr.title.headTitleMark.Changed();
  }

  /** Returns the combat power of attributes in a table's form: {attribute:value,…}. */
  GetFightPower(text: string | null | undefined): number {
    return this.GetFightPowerExt(text);
  }

  /** Each attribute is raised by its ratio, in ten-thousandths. */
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
