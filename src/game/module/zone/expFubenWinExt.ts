import { Q_exp_zone } from '#game/data/bean/battles';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import type { CellItem } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { ParseUtil } from '#game/utils/parseUtil';
import { EnumZoneType } from './enumZoneType';
import { AddUpItems, FubenWinExt } from './fubenWinExt';

const swordTrialRewardGlobalId = 1036;

/** The result of the experience dungeon, with the rewards of all waves. It is also used for the sword trial. */
export class ExpFubenWinExt extends FubenWinExt {
  override UpdateRaward(): void {
    const isSwordTrial = Mgr.sceneMap.ZoneType === EnumZoneType.TYPE_SWORD;
    const rewards = isSwordTrial ? this._SwordTrialRewards() : this._WaveRewards();
    // Sums may include bound and other items, so they have no lock.
    this._ShowRewards(rewards.map(({ itemModelId, itemNum }) => ({ itemModelId, itemNum })));
  }

  private _SwordTrialRewards(): CellItem[] {
    const [reward] = ParseUtil.ReadList<object>(Q_global.Get(swordTrialRewardGlobalId)?.q_string_value);
    return reward ? AddUpItems(ItemUtil.ParseReward(JSON.stringify(reward))) : [];
  }

  private _WaveRewards(): CellItem[] {
    const waves = Mgr.zone.run.WavesUpTo(this._zoneModelId);
    const waveRewards = AddUpItems(waves.flatMap(({ q_reward }) => ItemUtil.ParseReward(q_reward)));
    return [...waveRewards, ...this._DropsOf(Q_exp_zone.Get(this._zoneModelId)?.q_zone ?? 0)];
  }
}
