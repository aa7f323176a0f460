import { HashMap } from '#engine/common/hashMap';
import { Q_achievement } from '#game/data/bean/achievements';
import { CueKind } from '#game/main/cueLine';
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

/** Its rows are milestones of all points; the deeds themselves are in the other chapters. */
export const overview = 1;
const all = -1;

/** What the player has done, how much of it counts, and what he may still fetch for it. */
export class AchievementModMgr {
  rewardAchievementIds = new Set<number>();
  /** By what is counted. */
  readonly achievementTypeNowValueHash = new HashMap<number>();
  /** Points that have been fetched, by chapter. */
  readonly achievementTypeNowPointHash = new HashMap<number>();
  allAchievementTypeNowPoint = 0;
  readonly mark = new Mark(() => this.HaveRawardCanGet(all));
  /** What he has achieved and not yet been told of. */
  private _news: number[] = [];
  private _achievementHash: HashMap<Q_achievement[][]> | null = null;
  private readonly _achievementTypePointHash = new HashMap<number>();
  private readonly _marks = new Map<number, Mark>();

  Reset(): void {
    this.rewardAchievementIds.clear();
    this.achievementTypeNowValueHash.Clear();
    this.achievementTypeNowPointHash.Clear();
    this.allAchievementTypeNowPoint = 0;
    this._news = [];
  }

  /** The rows of each chapter, by its parts in the order of the table. */
  AchievementHash(): HashMap<Q_achievement[][]> {
    if (this._achievementHash) return this._achievementHash;
    const chapters = new HashMap<Q_achievement[][]>();
    const points = this._achievementTypePointHash;
    points.Clear();
    const Add = (chapter: number, num: number) => points.Put(chapter, (points.Get(chapter) ?? 0) + num);
    for (const row of Q_achievement.GetList()) {
      const { q_subfield: chapter, q_smaller_subfield: part, q_num } = row;
      const parts = chapters.Get(chapter) ?? [];
      chapters.Put(chapter, parts);
      const rows = parts.find(([first]) => first.q_smaller_subfield === part);
      if (rows) rows.push(row);
      else parts.push([row]);
      if (chapter === overview) continue;
      Add(chapter, q_num);
      Add(overview, q_num);
    }
    this._achievementHash = chapters;
    return chapters;
  }

  /** All points that a chapter has; those of the overview are all that there are. */
  AchievementTypePointHash(): HashMap<number> {
    this.AchievementHash();
    return this._achievementTypePointHash;
  }

  ProgressOf = ({ q_type }: Q_achievement): number => this.achievementTypeNowValueHash.Get(q_type) ?? 0;

  CheckCanGetRaward(id: number): boolean {
    const row = Q_achievement.Get(id);
    return !!row && !this.rewardAchievementIds.has(id) && this.ProgressOf(row) >= row.q_value;
  }

  /** What he has fetched he knows of; milestones come fetched. */
  IsNews = (id: number): boolean => {
    const row = Q_achievement.Get(id);
    return !!row && (row.q_subfield === overview || !this.rewardAchievementIds.has(id));
  };

  HaveRawardCanGet(chapter: number): boolean {
    const chapters = chapter === all ? this.AchievementHash().Values() : [this.AchievementHash().Get(chapter) ?? []];
    return chapters.flat(2).some(({ q_id }) => this.CheckCanGetRaward(q_id));
  }

  HaveRawardCanGetBySubBtn(chapter: number, part: number): boolean {
    const parts = this.AchievementHash().Get(chapter) ?? [];
    const rows = parts.find(([first]) => first.q_smaller_subfield === part) ?? [];
    return rows.some(({ q_id }) => this.CheckCanGetRaward(q_id));
  }

  MarkOf(chapter: number): Mark {
    const mark = this._marks.get(chapter) ?? new Mark(() => this.HaveRawardCanGet(chapter));
    this._marks.set(chapter, mark);
    return mark;
  }

  private _Changed(): void {
    this.mark.Changed();
    for (const mark of this._marks.values()) mark.Changed();
    Mgr.uiMgr.GetPanelByType('AchievementPanelExt')?.UpdateSoon();
  }

  private _SetValue = ({ achievementType, value }: AchievementInfo): void =>
    this.achievementTypeNowValueHash.Put(achievementType, value);

  private _Fetch(id: number): void {
    const row = Q_achievement.Get(id);
    if (!row || this.rewardAchievementIds.has(id)) return;
    this.rewardAchievementIds.add(id);
    const points = this.achievementTypeNowPointHash;
    points.Put(row.q_subfield, (points.Get(row.q_subfield) ?? 0) + row.q_num);
  }

  RecvResSendAchievementDataInfoMessage(message: ResSendAchievementDataInfoMessage): void {
    this.rewardAchievementIds.clear();
    this.achievementTypeNowPointHash.Clear();
    for (const id of message.rewardAchievementIds) this._Fetch(id);
    message.achievementDataInfo.forEach(this._SetValue);
    this._Changed();
  }

  RecvResSendFinishAchievementMessage({ achievementId }: ResSendFinishAchievementMessage): void {
    this._news.push(...achievementId);
    Mgr.tips.cues.Offer(CueKind.DEED, () => {
      const news = this._news.splice(0).filter(this.IsNews);
      if (!news.length) return null;
      const slip = Mgr.uiMgr.ShowPanelByType('AchievementFrameExt');
      slip.SetData(news);
      return slip;
    });
    this._Changed();
  }

  RecvResSendGetAchievementAwardMessage({ achievementId }: ResSendGetAchievementAwardMessage): void {
    this._Fetch(achievementId);
    this._Changed();
  }

  RecvResAchievementPointToClientMessage({ achievementPoint }: ResAchievementPointToClientMessage): void {
    this.allAchievementTypeNowPoint = achievementPoint;
  }

  /** Whether something has been reached is said apart: counts alone light no dot. */
  RecvResAchievementChangeToClientMessage({ achievementDataInfo }: ResAchievementChangeToClientMessage): void {
    this._SetValue(achievementDataInfo);
    // He may hunt on while he reads.
    Mgr.uiMgr.GetPanelByType('AchievementPanelExt')?.UpdateSoon();
  }

  SendReqSendAchievementDataInfoMessage(): void {
    Mgr.msgMgr.Send(new ReqSendAchievementDataInfoMessage());
  }

  SendReqSendGetAchievementAwardMessage(achievementId: number): void {
    Mgr.msgMgr.Send(new ReqSendGetAchievementAwardMessage({ achievementId }));
  }
}
