/*
 * Fills a card with a boss's head, name and status. SetData keeps the record, and UpdateTime can
 * then be called repeatedly to redraw the status from it.
 */
import { Filter } from '#engine/filter/filter';
import { Q_monster } from '#game/data/bean/monsters';
import { ResUrl } from '#game/resources/resUrl';
import { WorldBossFrame } from '#game/ui/monster';
import { BossNameAndLevel, ShowBossStatus } from './bossCell';
import type { WGBossInfo } from './monsterMessages';

/** A card that shows a boss and its status. */
export class WorldBossFrameExt extends WorldBossFrame {
  private _boss: WGBossInfo | null = null;

  SetData(boss: WGBossInfo): void {
    this._boss = boss;
    const head = Q_monster.Get(boss.monsterModelId)?.q_head_resid;
    this.imgModel.SetImage(ResUrl.GetPictureUrl('other/shijieboss/image/da/', head));
    this.labName.SetString(BossNameAndLevel(boss.monsterModelId));
    this.UpdateTime();
  }

  UpdateTime(): void {
    // Does nothing on a card that has had no SetData yet.
    if (!this._boss) return;
    const { status } = this._boss;
    ShowBossStatus(this.labTime, status);
    // Both -1 and a countdown such as 90 turn the frame grey. Only 0, a living boss, restores its
    // colour, which a reused card needs.
    if (status) Filter.GrayScale(this.imgDikuang);
    else Filter.UnGray(this.imgDikuang);
  }
}
