/*
 * Lets the player choose a field boss and shows its name, its picture, and either its drops or a
 * small turnable-free view of its figure. The wheel holds the choice, and `boss` only reads it
 * from there. `Update` hands the current list to the wheel, which passes the boss to show to
 * `_ShowBoss` through the callback given in `Init`. `Init` has to run before the other methods,
 * because it creates the wheel and the drops.
 */
import { MAnimationObject } from '#engine/animation/animationObject';
import { STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import { ShowOnStage } from '#game/base/effect/stageFigure';
import { Q_boss_world } from '#game/data/bean/battles';
import { Q_global } from '#game/data/bean/global';
import { Q_monster } from '#game/data/bean/monsters';
import { Extra } from '#game/data/extras';
import { Mgr } from '#game/main/mgr';
import { WorldBossMain } from '#game/ui/monster';
import { BossDrops } from './bossDrops';
import { BossWheel } from './bossWheel';
import type { WGBossInfo } from './monsterMessages';
import { WorldBossFrame1Ext } from './worldBossFrame1Ext';

/**
 * `Q_global` ids: from how many levels above the boss's a player gets nothing, and how many bosses a day have drops.
 */
const globalIds = { maxLevelGap: 1046, dailyKills: 1156 };
const facingDown = 4;

/** Page of the field bosses. */
export class WorldBossMainExt extends WorldBossMain {
  wheel!: BossWheel;
  private _drops!: BossDrops;
  private readonly _painting = new MAnimationObject();
  private readonly _largeFigure = new MAnimationObject();
  private readonly _smallFigure = new MAnimationObject();
  private _shownBossId = 0;

  override Init(): void {
    super.Init();
    this.labLook.SetString('刷新提醒');
    this.imgTips.visible = this.labJieshu.visible = this.imgModel.visible = false;
    this._painting.setPosition(this.imgBoss.width / 2, 0);
    for (const figure of [this._painting, this._largeFigure]) this.imgBoss.addChild(figure);
    this._smallFigure.setPosition(this.imgModel.x + this.imgModel.width / 2, 53);
    this.imgBg1.addChild(this._smallFigure);
    this._drops = new BossDrops(this.gridItem);
    this.wheel = new BossWheel(this.imgBg, WorldBossFrame1Ext, (boss) => this._ShowBoss(boss));
    this.btnBox.OnClick(() => this._ShowDrops(true));
    this.btnBox1.OnClick(() => this._ShowDrops(false));
    this.labCue.OnClick(() => {
      this.imgTips.visible = !this.imgTips.visible;
    });
    // The box is redrawn from what `Mgr.monster` holds after each tap, so without a chosen boss it
    // goes back to unchecked.
    this.sbtnGouxuan.OnClick(() => {
      if (this.boss) Mgr.monster.SetFollowed(this.boss, !Mgr.monster.IsFollowed(this.boss.monsterModelId));
      this._ShowFollowed();
    });
    // Has to come after the wheel is created, since `_ShowDrops` reads the boss through it.
    this._ShowDrops(true);
  }

  /** The chosen boss. */
  get boss(): WGBossInfo | null {
    return this.wheel.boss;
  }

  override OnShow(): void {
    super.OnShow();
    this.Update();
  }

  /** Called when the window opens: the first boss will be chosen, with its drops. */
  ClearChoice(): void {
    this.wheel.ClearChoice();
    this._ShowDrops(true);
  }

  override OnHide(): void {
    super.OnHide();
    this.imgTips.visible = false;
  }

  override Update(): void {
    const { worldBossList, killBossNum } = Mgr.monster;
    this.wheel.SetBosses(worldBossList.Values());
    this.SetNum(killBossNum);
  }

  SetNum(killCount: number): void {
    this.labCue1111.FormatHtmlText(killCount, Q_global.Get(globalIds.dailyKills)?.q_int_value ?? 0);
  }

  OnFrame(): void {
    this.wheel.UpdateTime();
  }

  /**
   * Drops and small figure exclude each other. Without a boss both are hidden, whatever `isShown`
   * says.
   */
  private _ShowDrops(isShown: boolean): void {
    this.imgBg2.visible = isShown && !!this.boss;
    this.imgBg1.visible = !isShown && !!this.boss;
  }

  private _ShowBoss(boss: WGBossInfo | null): void {
    const model = boss?.monsterModelId ?? 0;
    const row = Q_monster.Get(model);
    this.imgBoss.visible = !!row;
    this.labName.SetString(row?.q_name ?? '');
    // Keeps the view that the player has opened: if the small figure is visible, the argument is
    // false and it stays. If both views were hidden for lack of a boss, the drops come back.
    this._ShowDrops(!this.imgBg1.visible);
    const { level } = Mgr.player.mainPlayer.attributeData;
    // Without a configured gap the limit is infinite, so the label stays hidden. With a gap of 50
    // and a boss of level 100, it appears from level 151.
    const maxLevelGap = Q_global.Get(globalIds.maxLevelGap)?.q_int_value ?? Number.POSITIVE_INFINITY;
    this.labCue111.visible = !!row && level - row.q_grade > maxLevelGap;
    if (!row) return;
    // Showing the same boss again must not load its figures anew or restart their animation. Drops
    // and the follow mark are refreshed below in either case, since they can change while the boss
    // stays the same.
    if (model !== this._shownBossId) {
      const figureUrl = `res/animation/monster/${Q_boss_world.Get(model)!.q_show_boss}`;
      // Empty if the extra is off or the row names no painting. Then the large figure takes its
      // place, so exactly one of the two is visible.
      const painting = Extra('bossFigures') && row.q_head_resid;
      this._painting.visible = !!painting;
      this._largeFigure.visible = !painting;
      if (painting) {
        this._painting.SetResUrlBase(`res/animation/effect/ui/roleshow/boss/${painting}`);
        this._painting.DoAction('stand', 0);
      } else ShowOnStage(this._largeFigure, figureUrl, this.imgBoss);
      this._smallFigure.SetResUrlBase(figureUrl);
      this._smallFigure.DoAction('stand', facingDown);
    }
    this._shownBossId = model;
    this._drops.Show(model);
    this._ShowFollowed();
  }

  private _ShowFollowed(): void {
    const isFollowed = !!this.boss && Mgr.monster.IsFollowed(this.boss.monsterModelId);
    this.sbtnGouxuan.SetButtonState(isFollowed ? STATE_CHECK : STATE_UNCHECK);
  }
}
