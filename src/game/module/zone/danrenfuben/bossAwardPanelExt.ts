import type { MUILabel } from '#engine/ui/base/label';
import { Q_global } from '#game/data/bean/global';
import { Q_monster_dropprob } from '#game/data/bean/monsters';
import { Q_timing } from '#game/data/bean/timedActivities';
import { KindOfMap, valleys } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { BossAwardPanel } from '#game/ui/zone/danrenfuben';
import { ItemUtil } from '#game/utils/itemUtil';
import { DropsPage } from '../dropsPage';

const castingEventId = 11;
const valleyDropsGlobalIds = [10_001, 10_002];
const rankingRewardGlobalId = 1162;

/** The tracker's reward page at a boss: its drops, and the players who have dealt the most damage. */
export class BossAwardPanelExt extends DropsPage(BossAwardPanel) {
  /** Title of the rewards for the most damage. */
  private _labDamageRewards!: MUILabel;

  override Init(): void {
    super.Init();
    this.AddRewardList(this.imgBg1);
    this._labDamageRewards = this.labAwardCue.clone();
    this._labDamageRewards.SetString('伤害排行奖励');
    this._labDamageRewards.visible = false;
    // Scrolls together with the list.
    this.labAwardCue.removeFromParent(false);
    for (const heading of [this.labAwardCue, this._labDamageRewards]) this.rewardList.addChild(heading);
  }

  InitView(): void {
    this.labCue.SetString('伤害前三装备概率5倍');
    if (!Mgr.monster.IsInMonsterMap()) return;
    const map = Mgr.sceneMap.nMapId;
    const kind = KindOfMap(map);
    if (kind === 'casting') this._ShowRewards('铸剑天下', '参与奖励', Q_timing.Get(castingEventId)?.q_item_show);
    else if (kind === 'valley') {
      const row = Q_global.Get(valleyDropsGlobalIds[valleys.findIndex((one) => one.map === map)]);
      this._ShowRewards('[BOSS挑战]恶人谷', '掉落奖励', row?.q_string_value);
      this.labCue.SetString('危险区域 建议组队挑战');
    } else {
      Mgr.monster.GetWorldBossIdByMapId(map);
      const boss = Mgr.monster.curWorldBossInfo?.monsterModelId ?? 0;
      const drops = Q_monster_dropprob.Get(boss)?.q_drop_show;
      this._ShowRewards('世界首领', '掉落奖励', drops, Q_global.Get(rankingRewardGlobalId)?.q_string_value);
      this._labDamageRewards.x = this.labAwardCue.x + ItemUtil.ParseReward(drops).length * this.cellPitchPx;
      this._labDamageRewards.visible = true;
    }
  }

  private _ShowRewards(title: string, caption: string, ...texts: (string | null | undefined)[]): void {
    this.labFB1.SetString(title);
    this.labAwardCue.SetString(caption);
    this.InitGird(...texts);
  }
}
