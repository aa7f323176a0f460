import { HashMap } from '#engine/common/hashMap';
import type { ScenePlayer } from '#game/base/scene/obj/scenePlayer';
import { Q_monicker, Q_title } from '#game/data/bean/appearance';
import { EnumEventType } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import { ParseUtil } from '#game/utils/parseUtil';
import {
  ReqActivateTitleMessage,
  ReqHeadTitleInfoMessage,
  ReqHeadTitleUpLevelMessage,
  ReqTitleActivateInfoMessage,
  ReqUseTitleMessage,
  type ResActivateTitleMessage,
  type ResHeadTitleInfoMessage,
  type ResTitleChangeMessage,
  type ResTitleInfoMessage,
  type TitleInfo,
} from './titleMessages';

const maxHeadTitleLevel = 9;
const putOnType = 1;

/** The price of a title: a number of one item. */
export interface TitlePrice {
  itemModel: number;
  count: number;
}

/** Titles (称号), which float over players' heads, and head titles (头衔), which stand before their names. */
export class TitleModMgr {
  readonly titleList = new HashMap<TitleInfo>();
  readonly titleData = new HashMap<Q_title | null>();
  q_titleData: Q_title[][] | null = null;
  /** The player's head title; null without one. */
  cTouxian: Q_monicker | null = null;
  private readonly _marks: Mark[] = [];
  /** On if the bag holds the item of a title. */
  readonly titlesMark = new Mark(() => this.GetTitleData().some((_, tab) => tab > 0 && this.MarkOf(tab).count > 0));
  /** On if the player can get the next head title. */
  readonly headTitleMark = new Mark(() => this.ShowTouxianRedPoint(), EnumEventType.GAME_GOODS_CHANGED);

  OnGameEntered(): void {
    this.SendReqHeadTitleInfoMessage();
  }

  Reset(): void {
    this.titleList.Clear();
  }

  /** Returns the red dot of a tab: on if one of its titles can be activated. */
  MarkOf(tab: number): Mark {
    const canActivate = () => (this.GetTitleData()[tab] ?? []).some((row) => this.IsEnableActivate(row));
    this._marks[tab] ??= new Mark(canActivate, EnumEventType.GAME_GOODS_CHANGED);
    return this._marks[tab];
  }

  private _UpdateMarks(): void {
    for (const mark of [...this._marks.filter(Boolean), this.titlesMark, this.headTitleMark]) mark.Changed();
  }

  // Titles

  /** Returns the titles by tab. The first list is for those that the player has. */
  GetTitleData(): Q_title[][] {
    if (!this.q_titleData) {
      const shownTitles = Q_title.GetList().filter(({ q_web }) => !q_web);
      const lastTab = Math.max(0, ...shownTitles.map(({ q_subfield }) => q_subfield));
      this.q_titleData = Array.from({ length: lastTab + 1 }, (_, tab) =>
        shownTitles.filter(({ q_subfield }) => tab > 0 && q_subfield === tab),
      );
    }
    return this.q_titleData;
  }

  GetTitleListData(): HashMap<Q_title | null> {
    this.titleData.Clear();
    for (const id of this.titleList.Keys()) this.titleData.Put(id, Q_title.Get(id) ?? null);
    return this.titleData;
  }

  /** The cell has a list of items and their numbers, or a single pair of them. */
  GetTitleByItemId(itemId: number): Q_title | null {
    const isActivatedByItem = ({ q_activate_item }: Q_title) =>
      (ParseUtil.ReadJson<number[] | number[][]>(q_activate_item) ?? [])
        .flat()
        .some((n, i) => !(i % 2) && n === itemId);
    return Q_title.GetList().find(isActivatedByItem) ?? null;
  }

  GetTouxianUpItemCount = (itemId: number): number => Mgr.backpack.GetItemNumber(itemId);

  /** Parses a price: the first item in the text, and its number. */
  ParsePrice(text: string | null): TitlePrice | null {
    const [, item, count] = /(\d+)\D*,\D*(\d+)/.exec(text ?? '') ?? [];
    return item ? { itemModel: Number(item), count: Number(count) } : null;
  }

  // What can be activated

  IsEnableActivate({ q_id, q_activate_item }: Q_title): boolean {
    const price = this.ParsePrice(q_activate_item);
    return !!price && !this.titleList.ContainsKey(q_id) && this.GetTouxianUpItemCount(price.itemModel) >= price.count;
  }

  RefreshTitleMgrArr(): boolean {
    return this.titlesMark.count > 0;
  }

  ShowTouxianRedPoint(): boolean {
    const level = this.cTouxian?.q_level ?? 0;
    const next = level < maxHeadTitleLevel ? Q_monicker.Get(level + 1) : null;
    return (
      !!next &&
      Mgr.fightpower.fightPower >= next.q_fighting_capacity &&
      this._GetTouxianUpNeedNum(next, Math.max(1, level))
    );
  }

  _GetTouxianUpNeedNum({ q_activate_item }: Q_monicker, level: number): boolean {
    if (!q_activate_item) return false;
    const price = this.ParsePrice(q_activate_item);
    if (!price) return true;
    return this.GetTouxianUpItemCount(price.itemModel) >= price.count && level !== Q_monicker.GetList().length;
  }

  // Messages of the server

  RecvResTitleInfoMessage({ titleInfos }: ResTitleInfoMessage): void {
    for (const info of titleInfos) this.titleList.Put(info.titleModel, info);
    this._UpdateMarks();
  }

  RecvResActivateTitleMessage({ actTitleInfo }: ResActivateTitleMessage): void {
    this.titleList.Put(actTitleInfo.titleModel, actTitleInfo);
    this._UpdateMarks();
    this.SendReqUseTitleMessage(actTitleInfo.titleModel, putOnType);
    this._RefreshList();
  }

  RecvResTitleChangeMessage({ titleModel, playerid }: ResTitleChangeMessage): void {
    const id = playerid.toGID();
    if (id === Mgr.player.mainPlayer.sid.toGID()) {
      Mgr.player.mainPlayer.titleId = titleModel;
      this._RefreshList();
    }
    Mgr.sceneObj.FindObject<ScenePlayer>(id)?.SetTitleShow(titleModel);
  }

  private _RefreshList(): void {
    Mgr.uiMgr.GetPanelByType('ChengHaoPanelExt')?.UpdateSoon();
  }

  RecvResHeadTitleInfoMessage({ headTitleId }: ResHeadTitleInfoMessage): void {
    this.cTouxian = Q_monicker.Get(headTitleId) ?? null;
    this.headTitleMark.Changed();
    const panel = Mgr.uiMgr.GetPanelByType('TouXianPanelExt');
    if (panel?.visible) panel.UpdateInformation(this.cTouxian);
    const ownPlayer = Mgr.mainPlayer;
    if (!ownPlayer) return;
    ownPlayer.oHeadTitleId = headTitleId;
    ownPlayer.SetNameShow(Mgr.player.mainPlayer.name, true);
  }

  // Requests

  SendReqActivateTitleMessage(titleModel: number): void {
    Mgr.msgMgr.Send(new ReqActivateTitleMessage({ titleModel }));
  }

  /** `type` 1 puts the title on, 0 takes it off. */
  SendReqUseTitleMessage(titleModel: number, type: number): void {
    Mgr.msgMgr.Send(new ReqUseTitleMessage({ titleModel, type }));
  }

  SendReqTitleActivateInfoMessage(titleModel: number): void {
    Mgr.msgMgr.Send(new ReqTitleActivateInfoMessage({ titleModel }));
  }

  SendReqHeadTitleInfoMessage(): void {
    Mgr.msgMgr.Send(new ReqHeadTitleInfoMessage());
  }

  SendReqHeadTitleUpLevelMessage(): void {
    Mgr.msgMgr.Send(new ReqHeadTitleUpLevelMessage());
  }
}
