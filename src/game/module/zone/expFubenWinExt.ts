import { Q_exp_zone } from '#game/data/bean/battles';
import { Mgr } from '#game/main/mgr';
import { ItemUtil } from '#game/utils/itemUtil';
import { FubenWinExt, Together } from './fubenWinExt';

/** What a visit to the training grounds has taught, wave by wave. */
export class ExpFubenWinExt extends FubenWinExt {
  override UpdateRaward(): void {
    const { jingyanEntermapWave: first } = Mgr.zone;
    const waves = Q_exp_zone.GetList().filter(({ q_id }) => q_id >= first && q_id <= this._zoneModelId);
    this._ShowRewards(Together(waves.flatMap(({ q_reward }) => ItemUtil.ParseReward(q_reward))));
  }
}
