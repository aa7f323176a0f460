import { MAnimationObject } from '#engine/animation/animationObject';
import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { Q_boss_world } from '#game/data/bean/battles';
import { Q_global } from '#game/data/bean/global';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { WorldBossMain } from '#game/ui/monster';
import { BossDrops } from './bossDrops';
import { BossUrl } from './bossFigure';
import { BossWheel } from './bossWheel';
import type { WGBossInfo } from './monsterMessages';
import { WorldBossFrame1Ext } from './worldBossFrame1Ext';

/** By so many levels one has outgrown him; and how many a day leave anything. */
const constants = { outgrown: 1046, limit: 1156 };
const towardUs = 4;

/** The bosses of the open country. */
export class WorldBossMainExt extends WorldBossMain {
  wheel!: BossWheel;
  private _drops!: BossDrops;
  private readonly _figure = new MAnimationObject();
  private readonly _tracks = new MAnimationObject();
  private _shown = 0;

  override Init(): void {
    super.Init();
    this.labLook.SetString('刷新提醒');
    this.imgTips.visible = this.labJieshu.visible = this.imgModel.visible = false;
    this._figure.setPosition(this.imgBoss.width / 2, 0);
    this.imgBoss.addChild(this._figure);
    this._tracks.setPosition(this.imgModel.x + this.imgModel.width / 2, 53);
    this.imgBg1.addChild(this._tracks);
    this._drops = new BossDrops(this.gridItem);
    this.wheel = new BossWheel(this.imgBg, WorldBossFrame1Ext, (boss) => this._Show(boss));
    this.btnBox.OnClick(() => this._ShowDrops(true));
    this.btnBox1.OnClick(() => this._ShowDrops(false));
    this.labCue.OnClick(() => {
      this.imgTips.visible = !this.imgTips.visible;
    });
    this.sbtnGouxuan.OnClick(() => {
      if (this.boss) Mgr.monster.Follow(this.boss, !Mgr.monster.IsFollowed(this.boss.monsterModelId));
      this._ShowFollowed();
    });
    this._ShowDrops(true);
  }

  /** The chosen one. */
  get boss(): WGBossInfo | null {
    return this.wheel.boss;
  }

  override OnShow(): void {
    super.OnShow();
    this.wheel.Forget();
    this.Update();
  }

  override Update(): void {
    const { worldBossList, killBossNum } = Mgr.monster;
    this.wheel.SetBosses(worldBossList.Values());
    this.SetNum(killBossNum);
  }

  SetNum(kills: number): void {
    this.labCue1111.FormatHtmlText(kills, Q_global.Get(constants.limit)!.q_int_value);
  }

  OnFrame(): void {
    this.wheel.UpdateTime();
  }

  private _ShowDrops(isChosen: boolean): void {
    this.imgBg2.visible = isChosen && !!this.boss;
    this.imgBg1.visible = !isChosen && !!this.boss;
  }

  private _Show(boss: WGBossInfo | null): void {
    const model = boss?.monsterModelId ?? 0;
    const row = Q_monster.Get(model);
    this.imgBoss.visible = !!row;
    this.labName.SetString(row?.q_name ?? '');
    this._ShowDrops(!this.imgBg1.visible);
    if (!row) return;
    if (model !== this._shown) {
      this._figure.SetResUrlBase(BossUrl(row.q_head_resid!));
      this._figure.DoAction('stand', 0);
      this._tracks.SetResUrlBase(`res/animation/monster/${Q_boss_world.Get(model)!.q_show_boss}`);
      this._tracks.DoAction('stand', towardUs);
    }
    this._shown = model;
    this._drops.Show(model);
    const { level } = Mgr.player.mainPlayer.attributeData;
    this.labCue111.visible = level - row.q_grade > Q_global.Get(constants.outgrown)!.q_int_value;
    this._ShowFollowed();
  }

  private _ShowFollowed(): void {
    const isFollowed = !!this.boss && Mgr.monster.IsFollowed(this.boss.monsterModelId);
    this.sbtnGouxuan.SetButtonState(isFollowed ? STATE_CHECK : STATE_UNCHECK);
  }
}
