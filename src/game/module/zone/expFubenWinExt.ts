import { Q_exp_zone } from '#game/data/bean/battles';
import { Q_global } from '#game/data/bean/global';
import { Mgr } from '#game/main/mgr';
import type { CellItem } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { EnumZoneType } from './enumZoneType';
import { FubenWinExt, Together } from './fubenWinExt';

const trialReward = 1036;

/** Result of the experience dungeon, wave by wave; also of the sword trial. */
export class ExpFubenWinExt extends FubenWinExt {
  override UpdateRaward(): void {
    this._ShowRewards(Mgr.sceneMap.ZoneType === EnumZoneType.TYPE_SWORD ? this._Trial() : this._Lessons());
  }

  /** The last attack may have completed another wave after the player left. */
  CountTo(wave: number): void {
    if (wave === this._zoneModelId) return;
    this._zoneModelId = wave;
    this.UpdateRaward();
  }

  private _Trial(): CellItem[] {
    const given = this._Found(Mgr.sceneMap.nMapId);
    if (given.length) return given;
    const [reward] = JSON.parse(Q_global.Get(trialReward)?.q_string_value || '[]') as object[];
    return reward ? Together(ItemUtil.ParseReward(JSON.stringify(reward))) : [];
  }

  private _Lessons(): CellItem[] {
    const { jingyanEntermapWave: first } = Mgr.zone;
    const waves = Q_exp_zone.GetList().filter(({ q_id }) => q_id >= first && q_id <= this._zoneModelId);
    const lessons = Together(waves.flatMap(({ q_reward }) => ItemUtil.ParseReward(q_reward)));
    return [...lessons, ...this._Found(Q_exp_zone.Get(this._zoneModelId)?.q_zone ?? 0)];
  }
}
