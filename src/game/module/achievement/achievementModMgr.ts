import { HashMap } from '#engine/common/hashMap';
import { Q_achievement } from '#game/data/bean/achievements';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import {
  type AchievementInfo,
  ReqSendAchievementDataInfoMessage,
  ReqSendGetAchievementAwardMessage,
  type ResAchievementChangeToClientMessage,
  type ResAchievementPointToClientMessage,
  type ResSendAchievementDataInfoMessage,
  type ResSendFinishAchievementMessage,
  type ResSendGetAchievementAwardMessage,
} from './achievementMessages';

/** The category "overview": its achievements are milestones of all points together. */
export const overviewCategoryId = 1;
const allCategoriesId = -1;

/** Achievements: the player's progress, and the rewards that have been or can be claimed. */
export class AchievementModMgr {
  rewardAchievementIds = new Set<number>();
  /** Progress by the kind of deed (`q_type`). */
  readonly achievementTypeNowValueHash = new HashMap<number>();
  /** Points of claimed achievements, by category. */
  readonly achievementTypeNowPointHash = new HashMap<number>();
  allAchievementTypeNowPoint = 0;
  readonly mark = new Mark(() => this.HaveRawardCanGet(allCategoriesId));
  /** True once the server has sent which achievements are claimed. Until then only those just reached can be. */
  private _isClaimedKnown = false;
  private readonly _justReachedIds = new Set<number>();
  private _achievementHash: HashMap<Q_achievement[][]> | null = null;
  private readonly _achievementTypePointHash = new HashMap<number>();
  private readonly _marks = new Map<number, Mark>();

  Reset(): void {
    this.rewardAchievementIds.clear();
    this._justReachedIds.clear();
    this.achievementTypeNowValueHash.Clear();
    this.achievementTypeNowPointHash.Clear();
  }

  /** Returns the rows of each category, grouped by subcategory in the table's order. */
  AchievementHash(): HashMap<Q_achievement[][]> {
    if (this._achievementHash) return this._achievementHash;
    const categories = new HashMap<Q_achievement[][]>();
    const points = this._achievementTypePointHash;
    points.Clear();
    const AddPoints = (category: number, num: number) => points.Put(category, (points.Get(category) ?? 0) + num);
    for (const row of Q_achievement.GetList()) {
      const { q_subfield: category, q_smaller_subfield: subcategory, q_num } = row;
      const subcategories = categories.Get(category) ?? [];
      categories.Put(category, subcategories);
      const rows = subcategories.find(([first]) => first.q_smaller_subfield === subcategory);
      if (rows) rows.push(row);
      else subcategories.push([row]);
      if (category === overviewCategoryId) continue;
      AddPoints(category, q_num);
      AddPoints(overviewCategoryId, q_num);
    }
    this._achievementHash = categories;
    return categories;
  }

  /** Returns the points that each category has in all. The overview's are the sum of all others. */
  AchievementTypePointHash(): HashMap<number> {
    this.AchievementHash();
    return this._achievementTypePointHash;
  }

  ProgressOf = ({ q_type }: Q_achievement): number => this.achievementTypeNowValueHash.Get(q_type) ?? 0;

  CheckCanGetRaward(id: number): boolean {
    const row = Q_achievement.Get(id);
    const isUnclaimed = !this.rewardAchievementIds.has(id) && (this._isClaimedKnown || this._justReachedIds.has(id));
    return !!row && isUnclaimed && this.ProgressOf(row) >= row.q_value;
  }

  HaveRawardCanGet(category: number): boolean {
    const categories =
      category === allCategoriesId ? this.AchievementHash().Values() : [this.AchievementHash().Get(category) ?? []];
    return categories.flat(2).some(({ q_id }) => this.CheckCanGetRaward(q_id));
  }

  HaveRawardCanGetBySubBtn(category: number, subcategory: number): boolean {
    const subcategories = this.AchievementHash().Get(category) ?? [];
    const rows = subcategories.find(([first]) => first.q_smaller_subfield === subcategory) ?? [];
    return rows.some(({ q_id }) => this.CheckCanGetRaward(q_id));
  }

  MarkOf(category: number): Mark {
    const mark = this._marks.get(category) ?? new Mark(() => this.HaveRawardCanGet(category));
    this._marks.set(category, mark);
    return mark;
  }

  private _UpdateMarks(): void {
    this.mark.Changed();
    for (const mark of this._marks.values()) mark.Changed();
    Mgr.uiMgr.GetPanelByType('AchievementPanelExt')?.UpdateSoon();
  }

  private _SetProgress = ({ achievementType, value }: AchievementInfo): void =>
    this.achievementTypeNowValueHash.Put(achievementType, value);

  private _MarkClaimed(id: number): void {
    const row = Q_achievement.Get(id);
    if (!row || this.rewardAchievementIds.has(id)) return;
    this.rewardAchievementIds.add(id);
    const points = this.achievementTypeNowPointHash;
    points.Put(row.q_subfield, (points.Get(row.q_subfield) ?? 0) + row.q_num);
  }

  RecvResSendAchievementDataInfoMessage(message: ResSendAchievementDataInfoMessage): void {
    this._isClaimedKnown = true;
    this.rewardAchievementIds.clear();
    this.achievementTypeNowPointHash.Clear();
    for (const id of message.rewardAchievementIds) this._MarkClaimed(id);
    message.achievementDataInfo.forEach(this._SetProgress);
    this._UpdateMarks();
  }

  RecvResSendFinishAchievementMessage({ achievementId }: ResSendFinishAchievementMessage): void {
    for (const id of achievementId) this._justReachedIds.add(id);
    const OpenStrip = () => {
      const strip = Mgr.uiMgr.ShowPanelByType('AchievementFrameExt');
      strip.SetData(achievementId);
      return strip;
    };
    Mgr.tips.cues.Add('edge', `achievement ${achievementId}`, OpenStrip, true);
    this._UpdateMarks();
  }

  RecvResSendGetAchievementAwardMessage({ achievementId }: ResSendGetAchievementAwardMessage): void {
    this._MarkClaimed(achievementId);
    this._UpdateMarks();
  }

  RecvResAchievementPointToClientMessage({ achievementPoint }: ResAchievementPointToClientMessage): void {
    this.allAchievementTypeNowPoint = achievementPoint;
  }

  /** Updates progress only. Completed achievements have a message of their own, so no red dot changes here. */
  RecvResAchievementChangeToClientMessage({ achievementDataInfo }: ResAchievementChangeToClientMessage): void {
    this._SetProgress(achievementDataInfo);
    // The player may go on hunting with the window open.
    Mgr.uiMgr.GetPanelByType('AchievementPanelExt')?.UpdateSoon();
  }

  SendReqSendAchievementDataInfoMessage(): void {
    Mgr.msgMgr.Send(new ReqSendAchievementDataInfoMessage());
  }

  SendReqSendGetAchievementAwardMessage(achievementId: number): void {
    Mgr.msgMgr.Send(new ReqSendGetAchievementAwardMessage({ achievementId }));
  }
}
