import type { MUIButton } from '#engine/ui/base/button';
import type { MUILabel } from '#engine/ui/base/label';
import { ScrollView } from '#engine/ui/base/scrollView';
import { TimerUtil } from '#engine/utils/timerUtil';
import { UIUtil } from '#engine/utils/uiUtil';
import { Q_boss_world } from '#game/data/bean/battles';
import { Q_monster } from '#game/data/bean/monsters';
import { KindOfMap, valleys } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import type { WGBossInfo } from '#game/module/monster/monsterMessages';
import { ResUrl } from '#game/resources/resUrl';
import { FBTaskPanel } from '#game/ui/zone/danrenfuben';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { EnumZoneType } from '../enumZoneType';
import { type Target, TrackerContentFor } from './trackerContent';

const { AddColor } = TextUtil;
const [yellow, green, gray, pale, red] = ['feff02', '24ff13', '908478', 'ececec', 'df2505'];
const rowHeightPx = 33;
/** Bosses' portraits in a row. */
const portraitsPerRow = 3;
const portraitGapPx = 8;
/** `alive` of bosses of the sword casting event: one that can be fought, and one that is about to respawn. */
const [livingState, respawningSoonState] = [1, 2];
const ServerSeconds = () => Mgr.login.GetServerTime() / 1000;

/** A boss in the server's list of the sword casting event. */
interface CastingBoss {
  modeldId: number;
  num: number;
  x: number;
  y: number;
  alive: number;
}

type TargetRow = Target & { label: MUILabel; mark: Node; respawnsAtSeconds: number };

const TargetOf = (target: Target | CastingBoss): Target =>
  'modeldId' in target
    ? { q_monster: target.modeldId, q_num: target.num, q_center_x: target.x, q_center_y: target.y, alive: target.alive }
    : target;

const BossPositionOf = (bossId: number): Point => {
  const row = Q_boss_world.Get(bossId);
  return { x: row?.q_appear_x ?? 0, y: row?.q_appear_y ?? 0 };
};

/**
 * The tracker's page in dungeons and at bosses: targets, progress and time. A tap walks to the target and attacks it.
 */
export class FBTaskPanelExt extends FBTaskPanel {
  private readonly _rows: TargetRow[] = [];
  private readonly _lines: MUILabel[] = [];
  private readonly _portraits = new Map<number, MUIButton>();
  private _list!: ScrollView;
  /** End of an event, or of a boss's absence; 0 without one. In dungeons the run has the time. */
  private _endsAtSeconds = 0;
  private _targetPoint: Point | null = null;
  private _timer = 0;

  /** The tracker passes arguments to each pane. */
  constructor(_place?: Node, _host?: Node) {
    super();
  }

  override Init(): void {
    super.Init();
    for (const control of [this.labKill1, this.imgTaskCue1, this.btnHead, this.labTxt]) control.visible = false;
    this.labTime.SetString('');
    this._list = new ScrollView(this.imgBg2.width, this.imgBg2.height);
    this.imgBg2.addChild(this._list);
    this.SetTouchEnabled(true);
    this.OnClick(() => this._targetPoint && Mgr.map.FightAt(this._targetPoint));
  }

  override onEnter(): void {
    super.onEnter();
    this._timer = TimerUtil.TimeUpdate(this._OnTimer, this, 0.2);
    this._OnTimer();
  }

  override onExit(): void {
    TimerUtil.ClearTimeUpdate(this._timer);
    super.onExit();
  }

  /** Experience gained in this run of the experience dungeon. */
  get allExp(): number {
    return Mgr.zone.run.experience;
  }

  /** Shows the kills and the time anew. */
  UpdateView(): void {
    for (const row of this._rows) this._UpdateRow(row);
    this._OnTimer();
  }

  // Targets

  InitView(list: readonly (Target | CastingBoss)[] = []): void {
    const { ZoneType: type } = Mgr.sceneMap;
    for (const { label } of this._rows.splice(0)) label.destroy();
    for (const head of this._portraits.values()) head.destroy();
    this._portraits.clear();
    this.btnHead.visible = this.labTxt.visible = false;
    // The time of linked servers' dungeons is only in the strip at the top.
    this._ShowTime(type !== EnumZoneType.TYPE_LFDR, '剩余时间：');
    const content = TrackerContentFor(type);
    if (!content) return;
    this.labFB.SetString(content.kind);
    this.labName.SetString(content.name);
    this.labKill.SetHtmlText(AddColor(content.header, yellow));
    for (const target of content.targets ?? list.map(TargetOf)) this._AddRow(target);
    const event = content.eventType && Mgr.majorevents.GetActivityInfoByType(content.eventType);
    if (event) this._endsAtSeconds = Mgr.majorevents.EndOf(event);
    if (!type) this._InitBoss();
    this._ShowLines(content.lines ?? []);
    const [first] = this._rows;
    if (first) this._targetPoint = { x: first.q_center_x, y: first.q_center_y };
    this._PlaceRows();
    const livingBoss = this._rows.findIndex(({ alive }) => alive === livingState);
    if (KindOfMap(Mgr.sceneMap.nMapId) === 'casting' && livingBoss >= 0)
      this._list.ScrollTo(0, livingBoss * rowHeightPx);
    this._OnTimer();
  }

  private _ShowTime(isShown: boolean, caption = ''): void {
    for (const control of [this.labTimeCue, this.labTime, this.imgTime]) control.visible = isShown;
    this.labTimeCue.SetString(caption);
  }

  private _AddRow(target: Target): void {
    const label = this.labKill1.clone();
    const mark = this.imgTaskCue1.clone();
    label.visible = true;
    mark.visible = false;
    label.addChild(mark);
    this._list.addChild(label);
    const { q_center_x: x, q_center_y: y, alive = 0 } = target;
    label.SetTouchEnabled(true);
    label.OnClick(() => Mgr.map.FightAt({ x, y }));
    const row: TargetRow = { ...target, label, mark, respawnsAtSeconds: ServerSeconds() - alive };
    this._rows.push(row);
    this._UpdateRow(row);
  }

  /** Shows a target's progress, or for a boss whether it is alive. */
  private _UpdateRow(row: TargetRow): void {
    const { q_monster, q_num, alive, respawnsAtSeconds, label, mark } = row;
    const name = Q_monster.Get(q_monster)?.q_name ?? '';
    const ProgressText = (done: number, colour: string) => AddColor(`<u>${name}</u>(${done}/${q_num})`, colour);
    const killText = AddColor('击杀: ', pale);
    if (alive === undefined) {
      const killCount = Mgr.zone.run.KillsOf(q_monster);
      const isDone = killCount >= q_num;
      label.SetHtmlText(killText + ProgressText(Math.min(killCount, q_num), isDone ? gray : green));
      mark.visible = isDone;
      mark.setPosition(label._textWidth + 6, 0);
    } else if (KindOfMap(Mgr.sceneMap.nMapId) === 'casting') {
      if (alive === respawningSoonState) label.SetHtmlText(AddColor('即将刷新: ', pale) + ProgressText(1, red));
      else label.SetHtmlText(alive ? killText + ProgressText(1, green) : ProgressText(0, gray));
    } else if (alive > 0) label.SetHtmlText(killText + ProgressText(1, green));
    else {
      const secondsLeft = Math.max(0, Math.ceil(respawnsAtSeconds - ServerSeconds()));
      label.SetHtmlText(killText + ProgressText(0, gray) + AddColor(`(${secondsLeft})`, gray));
    }
  }

  private _ShowLines(lines: readonly (readonly [string, string, string])[]): void {
    for (const line of this._lines.splice(lines.length)) line.destroy();
    lines.forEach(([words, value, colour], i) => {
      if (!this._lines[i]) {
        this._lines[i] = this.labKill1.clone();
        this._lines[i].visible = true;
        this._list.addChild(this._lines[i]);
      }
      this._lines[i].SetHtmlText(AddColor(words, pale) + AddColor(value, colour));
    });
  }

  /** Places the rows and the portraits from the top, and the line below the last row. */
  private _PlaceRows(): void {
    const parts = [...this._rows.map(({ label }) => label), ...this._lines];
    const { width, height } = this.imgBg2;
    const length = parts.length * rowHeightPx;
    const [stepX, stepY] = [this.btnHead.uiWidth + portraitGapPx, this.btnHead.uiHeight + portraitGapPx];
    const portraitLines = Math.ceil(this._portraits.size / portraitsPerRow);
    const innerHeight = Math.max(height, length, portraitLines * stepY);
    this._list.SetInnerSize(width, innerHeight);
    parts.forEach((part, i) => {
      part.setPosition(this.labKill1.x, innerHeight - (i + 1) * rowHeightPx + 6);
    });
    [...this._portraits.values()].forEach((head, i) => {
      const [column, line] = [i % portraitsPerRow, Math.floor(i / portraitsPerRow)];
      head.setPosition(this.labKill1.x + column * stepX, innerHeight - (line + 1) * stepY);
    });
    this.imgLine1.y = this.imgLine1.initY + Math.max(0, height - Math.max(length, this.btnHead.visible ? height : 0));
  }

  // Maps with a single boss

  private _InitBoss(): void {
    const map = Mgr.sceneMap.nMapId;
    const kind = KindOfMap(map);
    if (kind === 'casting') return;
    if (kind === 'valley') {
      this._ShowTime(false);
      this.labTxt.visible = true;
      const { vip4ErenguBossList, vip10ErenguBossList } = Mgr.monster;
      const bosses = map === valleys[0].map ? vip4ErenguBossList : vip10ErenguBossList;
      for (const boss of bosses) this._AddPortrait(boss);
      return;
    }
    if (!Mgr.monster.GetWorldBossIdByMapId(map)) return;
    const boss = Mgr.monster.curWorldBossInfo!;
    const row = Q_boss_world.Get(boss.monsterModelId)!;
    const { x, y } = BossPositionOf(row.q_boss_id);
    this._AddRow({ q_monster: row.q_boss_id, q_num: 1, q_center_x: x, q_center_y: y });
    if (kind === 'bounty') this._ShowRespawnTime(boss.status);
    else if (!Mgr.majorevents.IsOn(EnumZoneActiveType.TYPE_WORLDBOSS)) this.SetTime(0);
    this.btnHead.visible = true;
    this._SetPortrait(this.btnHead, `other/head/monster/${row.q_name_art}.png`);
    this.imgDie.visible = this.imgGo.visible = false;
    Mgr.monster.SendReqQueryBossAloneMessage(row.q_boss_id, row.q_appear_map, Mgr.sceneMap.line);
    this.btnHead.OnClick(() => Mgr.map.FightAt({ x, y }));
  }

  /** Shows the time until the boss respawns. */
  private _ShowRespawnTime(seconds: number): void {
    const isDead = seconds > 0;
    if (isDead) this.SetTime(seconds);
    else this._endsAtSeconds = 0;
    // The time is negative if the player has already had today's rewards from this boss.
    this._ShowTime(seconds >= 0, isDead ? '剩余刷新时间：' : '');
    if (!isDead) this.labTime.SetString('已刷新');
  }

  private _SetPortrait(button: MUIButton, url: string): void {
    button.SetImages([url, url, url], null);
  }

  private _AddPortrait(boss: WGBossInfo): void {
    const head = UIUtil.CloneUI(this.btnHead)!;
    this._list.addChild(head);
    const headId = Q_monster.Get(boss.monsterModelId)?.q_head_resid;
    this._SetPortrait(head, ResUrl.GetPictureUrl('other/shijieboss/image/head/', headId));
    head.OnClick(() => Mgr.map.FightAt(BossPositionOf(boss.monsterModelId)));
    this._portraits.set(boss.monsterModelId, head);
    this.UpdateVipErenGuBossLabel(boss);
  }

  UpdateVipErenGuBossLabel({ monsterModelId, status }: WGBossInfo): void {
    const [deadMark, goMark] = this._portraits.get(monsterModelId)?.children.filter(({ z }) => z >= 0) ?? [];
    if (deadMark) deadMark.visible = status !== 0;
    if (goMark) goMark.visible = status === 0;
  }

  UpdateBossHead({ monsterModelId, status }: WGBossInfo): void {
    if (monsterModelId !== Mgr.monster.curWorldBossInfo?.monsterModelId) return;
    this.imgGo.visible = status === 0;
    this.imgDie.visible = status !== 0;
    this.UpdateLabel(monsterModelId);
    if (KindOfMap(Mgr.sceneMap.nMapId) === 'bounty') this._ShowRespawnTime(status);
  }

  // Progress

  /** Called when the kills of a monster have changed. For an event's bosses the server sends who is alive. */
  UpdateLabel(monsterModelId: number): void {
    const row = this._rows.find(({ q_monster, alive }) => q_monster === monsterModelId && alive === undefined);
    if (!row) return;
    const rowIndex = this._rows.indexOf(row);
    this._UpdateRow(row);
    if (Mgr.zone.run.KillsOf(monsterModelId) < row.q_num) this._targetPoint = { x: row.q_center_x, y: row.q_center_y };
    else if (this._rows.length > 3 && this._rows.length - rowIndex >= 3) this._list.ScrollTo(0, rowIndex * rowHeightPx);
  }

  /** Sets the time until a boss respawns. */
  SetTime(seconds: number): void {
    this._endsAtSeconds = ServerSeconds() + seconds;
    this._OnTimer();
  }

  private _OnTimer(): void {
    const { ZoneType: type } = Mgr.sceneMap;
    if (!this.jsonobj) return;
    if (type && type !== EnumZoneType.TYPE_ERENGU) {
      const { trackerSecondsLeft: left } = Mgr.zone.run;
      this.labTime.SetString(left === null ? '' : TextUtil.SecondToHMS2(Math.ceil(left)));
      return;
    }
    if (!this._endsAtSeconds) return;
    const rest = Math.max(0, Math.ceil(this._endsAtSeconds - ServerSeconds()));
    this.labTime.SetString(TextUtil.SecondToHMS2(rest));
    if (KindOfMap(Mgr.sceneMap.nMapId) === 'casting') {
      const left = Mgr.monster.refreshTime - ServerSeconds();
      const refreshText = left > 0 ? `距离首领刷新还有: ${TextUtil.SecondToHMS2(Math.ceil(left))}` : '首领已刷新';
      this.labKill.SetHtmlText(AddColor(refreshText, yellow));
    } else for (const row of this._rows) if (row.alive !== undefined && row.alive <= 0) this._UpdateRow(row);
  }
}
