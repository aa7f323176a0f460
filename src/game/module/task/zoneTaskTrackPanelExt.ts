import { MUILabel } from '#engine/ui/base/label';
import { MUIPanel } from '#engine/ui/base/panel';
import type { Widget } from '#engine/ui/base/widget';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { Q_map } from '#game/data/bean/maps';
import { Q_monster } from '#game/data/bean/monsters';
import { Mgr } from '#game/main/mgr';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';

const checkSeconds = 0.1;
const normalMonstersId = '__monster';
const lineHeightPx = 35;
const outlineColor = 0x12171b;

const Pale = (words: string) => TextUtil.AddColor(words, 'ECECEC');
const Green = (words: string) => TextUtil.AddColor(words, '76FD56');

/**
 * The tracker in dungeons without a panel of their own: lists the monsters that are left. A tap on a line attacks them.
 */
export class ZoneTaskTrackPanelExt extends MUIPanel {
  readonly confMap = Q_map.Get(Mgr.sceneMap.nMapId);
  readonly zoneType = Mgr.sceneMap.ZoneType;
  readonly labTitle = new MUILabel();
  readonly mapLables = new Map<string, MUILabel>();
  readonly arrLablesCache: MUILabel[] = [];
  /** The largest number of monsters that were alive at once. */
  numAllMonster = 0;
  numExpZoneWave = 0;
  dirty = true;
  timerId = 0;

  constructor(private readonly _area: Node) {
    super();
    this.setContentSize(_area.width, _area.height);
    this._AddLabel(this.labTitle);
    this._ShowTitle('');
  }

  /** The visible lines from top to bottom. */
  get arrLabels(): MUILabel[] {
    return [...this.mapLables.values()];
  }

  /** This screen has no layout. */
  override LoadPanel(): void {}

  UpdateView(): void {}

  private _ShowTitle(wave: string): void {
    this.labTitle.SetString(TextUtil.AddColor(`[${this.confMap?.q_map_name ?? ''}]${wave}`, 'F2A757'));
  }

  private _AddLabel(label = new MUILabel()): MUILabel {
    label.SetFontSize(24);
    label.EnableOutline(outlineColor, 2);
    label.x = 16;
    this.addChild(label);
    return label;
  }

  override onEnter(): void {
    super.onEnter();
    this.timerId = TimerUtil.TimeUpdate(this._UpdateLines, this, checkSeconds);
    this._UpdateLines();
  }

  override onExit(): void {
    TimerUtil.ClearTimeUpdate(this.timerId);
    this.timerId = 0;
    super.onExit();
  }

  // Lines

  HasBossLabel(id: string): MUILabel | undefined {
    return this.mapLables.get(id);
  }

  CreateBossLabel(id: string, monster: SceneMonster | null = null): MUILabel {
    let label = this.mapLables.get(id);
    if (!label) {
      label = this.arrLablesCache.pop() ?? this._AddLabel();
      this.mapLables.set(id, label);
      if (monster) label.OnClick(() => Mgr.map.FightAt(monster.oServPt));
      this.dirty = true;
    }
    label.visible = true;
    return label;
  }

  RecycleBossLabel(id: string): void {
    const label = this.mapLables.get(id);
    this.dirty = true;
    if (!label) return;
    label.visible = false;
    this.arrLablesCache.push(label);
    this.mapLables.delete(id);
  }

  // Monsters on the map

  private _UpdateLines(): void {
    this._ShowWave();
    const around = Mgr.sceneObj.aMonsterList;
    const alive = around.filter((monster) => !monster.IsDeadState());
    const bosses = around.filter((monster) => monster.IsBoss());
    if (alive.length)
      for (const id of [...this.mapLables.keys()])
        if (id !== normalMonstersId && !around.some(({ nGid }) => String(nGid) === id)) this.RecycleBossLabel(id);
    const isBossShown = bosses.map((boss) => this._ShowBoss(boss, alive.length > 0)).some(Boolean);
    if (isBossShown) this._RemoveLine(normalMonstersId);
    else this._ShowCrowd(alive.filter((monster) => !monster.IsBoss()));
    if (this.dirty) this._ArrangeLines();
  }

  private _ShowWave(): void {
    const wave = Mgr.zone.jingyanDeployNum;
    if (this.zoneType !== EnumZoneType.TYPE_JY || !wave || wave === this.numExpZoneWave) return;
    this.numExpZoneWave = wave;
    this._ShowTitle(`第${wave}波`);
  }

  /**
   * Updates a boss's line, and returns true if the boss has one. The line of a dead boss stays only if no monster is
   * left.
   */
  private _ShowBoss(boss: SceneMonster, isAnyAlive: boolean): boolean {
    const id = String(boss.nGid);
    const isDead = boss.IsDeadState();
    if (isDead && isAnyAlive) {
      this._RemoveLine(id);
      return false;
    }
    const label = isDead ? this.HasBossLabel(id) : this.CreateBossLabel(id, boss);
    const name = Q_monster.Get(boss.nBodyModelId)?.q_name ?? '';
    label?.SetString(`${Pale('击败首领')}${Green(`<u>${name}</u>(${isDead ? 1 : 0}/1)`)}`);
    label?.SetTouchEnabled(!isDead);
    return true;
  }

  private _RemoveLine(id: string): void {
    if (this.HasBossLabel(id)) this.RecycleBossLabel(id);
  }

  private _ShowCrowd(alive: readonly SceneMonster[]): void {
    const [first] = alive;
    if (!first) {
      if (this.zoneType !== EnumZoneType.TYPE_JY) this.numAllMonster = 0;
      this._RemoveLine(normalMonstersId);
      return;
    }
    this.numAllMonster = Math.max(this.numAllMonster, alive.length);
    const beaten = this.numAllMonster - alive.length;
    const label = this.CreateBossLabel(normalMonstersId);
    label.SetString(`${Pale('击败')}${Green(`所有目标(${beaten}/${this.numAllMonster})`)}`);
    label.OnClick(() => Mgr.map.FightAt(first.oServPt));
  }

  /** Arranges the lines, and adapts the height of the panel. */
  private _ArrangeLines(): void {
    this.dirty = false;
    const labels = this.arrLabels.reverse();
    const height = Math.max(80, 40 + lineHeightPx * labels.length);
    this.setContentSize(this._area.width, height);
    (this._area as Widget).SetContentSize(this._area.width, height);
    this.labTitle.y = height - 30;
    labels.forEach((label, i) => {
      label.y = 10 + lineHeightPx * i;
    });
  }
}
