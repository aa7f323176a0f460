/*
 * Shows the bosses of one floor on a wheel, with the drops and the follow box of the chosen one.
 * Update passes the manager's list to the wheel, which calls back with its choice, and _ShowBoss
 * then redraws the rest. The page keeps no choice of its own, but reads it from the wheel.
 */
import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { valleyEntryPrice, valleys } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { ErenguBossMain } from '#game/ui/timeactivities/erengu';
import { BossDrops } from './bossDrops';
import { BossWheel } from './bossWheel';
import { ErenguBossFrameExt } from './erenguBossFrameExt';
import type { WGBossInfo } from './monsterMessages';

const [firstFloor, secondFloor] = valleys;
const secondFloorUrl = 'other/shijieboss/image/bgerengudierceng.png';

/** Page for one floor of the villains' valley (恶人谷). */
export class ErenguBossMainExt extends ErenguBossMain {
  wheel!: BossWheel;
  private _drops!: BossDrops;

  constructor(private readonly _layer: number = firstFloor.floor) {
    super();
  }

  override Init(): void {
    super.Init();
    this.imgTips1.visible = this.labCue111.visible = false;
    // A floor other than the first counts as the second, here and in Update.
    const isFirstFloor = this._layer === firstFloor.floor;
    if (!isFirstFloor) this.imgBg1.SetImage(secondFloorUrl);
    const { freeFromVip } = isFirstFloor ? firstFloor : secondFloor;
    this.labTimeCue.SetString(`进入需要${valleyEntryPrice}元宝，V${freeFromVip}可免费进入<br>(恶人谷不消耗疲劳值)`);
    this._drops = new BossDrops(this.gridItem);
    // The callback uses `_drops` and `wheel`. Both are set by the time it first runs, since the
    // wheel chooses nothing until SetBosses.
    this.wheel = new BossWheel(this.imgBg, ErenguBossFrameExt, (boss) => this._ShowBoss(boss));
    this.labCue1.OnClick(() => {
      this.imgTips1.visible = !this.imgTips1.visible;
    });
    this.sbtnGouxuan.OnClick(() => {
      if (this.boss) Mgr.monster.SetFollowed(this.boss, !Mgr.monster.IsFollowed(this.boss.monsterModelId));
      // Reads the state back from the manager, so that without a boss the box is unchecked after a
      // tap.
      this._ShowFollowed();
    });
  }

  /** The chosen boss. */
  get boss(): WGBossInfo | null {
    return this.wheel.boss;
  }

  override OnShow(): void {
    super.OnShow();
    this.Update();
  }

  override Update(): void {
    const { vip4ErenguBossList, vip10ErenguBossList } = Mgr.monster;
    // The wheel keeps the array it gets, so it is given a copy: its indexes stay valid if the
    // manager's list changes. Each call runs _ShowBoss again, even if the boss is the same.
    this.wheel.SetBosses([...(this._layer === firstFloor.floor ? vip4ErenguBossList : vip10ErenguBossList)]);
  }

  OnFrame(): void {
    this.wheel.UpdateTime();
  }

  private _ShowBoss(boss: WGBossInfo | null): void {
    // An empty list leads here with null: model 0 goes to the drops, and `imgBg11` is hidden.
    const model = boss?.monsterModelId ?? 0;
    this.imgBg11.visible = !!boss;
    this._drops.Show(model);
    this._ShowFollowed();
  }

  private _ShowFollowed(): void {
    const isFollowed = !!this.boss && Mgr.monster.IsFollowed(this.boss.monsterModelId);
    this.sbtnGouxuan.SetButtonState(isFollowed ? STATE_CHECK : STATE_UNCHECK);
  }
}
