import { Filter } from '#engine/filter/filter';
import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import { Q_monster } from '#game/data/bean/monsters';
import { ResUrl } from '#game/resources/resUrl';
import type { ErenguBossFrame } from '#game/ui/timeactivities/erengu';
import { TimeUtil } from '#game/utils/timeUtil';
import type { WGBossInfo } from './monsterMessages';

const aliveStatus = 0;
const killedStatus = -1;
const aliveColor = '0x76fd56';
const killedColor = '0xff4949';
const waitingColor = '0xb9b2a6';
const portraitFolder = 'other/shijieboss/image/touxiang3/';

/** Shows whether the boss can be fought, or the time until it returns. */
export function ShowBossStatus(label: MUILabel, status: number): void {
  label.SetString(
    status === aliveStatus ? '可击杀' : status === killedStatus ? '已击杀' : TimeUtil.SecondToDHMS2(status),
  );
  label.SetColor(status === aliveStatus ? aliveColor : status === killedStatus ? killedColor : waitingColor);
}

type BossCellView = MUIPanel & Pick<ErenguBossFrame, 'sbtn2' | 'imgName' | 'btnRight' | 'labTime'>;

export const BossNameAndLevel = (bossId: number): string => {
  const row = Q_monster.Get(bossId);
  return row ? `${row.q_name ?? ''}Lv.${row.q_grade}` : '';
};

/** Creates the class of an entry of the boss wheel: the boss's head, name and status. */
export function BossCell<View extends new (...values: any[]) => BossCellView>(Base: View) {
  return class extends Base {
    boss: WGBossInfo | null = null;
    private _status: number | null = null;

    override Init(): void {
      super.Init();
      for (const part of [this.sbtn2, this.imgName, this.btnRight]) part.SetTouchEnabled(false);
      this.SetSelect(false);
    }

    SetData(boss: WGBossInfo): void {
      const isOtherBoss = boss.monsterModelId !== this.boss?.monsterModelId;
      this.boss = boss;
      if (isOtherBoss) {
        const head = Q_monster.Get(boss.monsterModelId)?.q_head_resid;
        this.sbtn2.SetStateImage(STATE_UNCHECK, ResUrl.GetPictureUrl(portraitFolder, head));
        this.sbtn2.SetStateImage(STATE_CHECK, ResUrl.GetPictureUrl(`${portraitFolder}0`, head));
        this.imgName.SetText(BossNameAndLevel(boss.monsterModelId));
      }
      this.UpdateTime();
    }

    SetSelect(isChosen: boolean): void {
      const state = isChosen ? STATE_CHECK : STATE_UNCHECK;
      this.sbtn2.SetButtonState(state);
      this.imgName.SetButtonState(state);
      this.btnRight.visible = isChosen;
    }

    /** Called every second. While the boss is alive, nothing changes. */
    UpdateTime(): void {
      const { status } = this.boss!;
      if (status === this._status) return;
      const wasDead = !!this._status;
      this._status = status;
      ShowBossStatus(this.labTime, status);
      if (status && !wasDead) Filter.GrayScale(this.sbtn2);
      else if (!status) Filter.UnGray(this.sbtn2);
    }
  };
}
