import { Q_resline, Q_resline_up } from '#game/data/bean/growthLines';
import { EnumResline } from '#game/data/enumResline';
import { LookNameFor } from '#game/data/lineNames';
import { Mgr } from '#game/main/mgr';
import { AttributeInfo } from '#game/module/backpack/backpackMessages';
import type { SkillInfo } from '#game/module/skill/skillMessages';
import { ItemTexts } from '#game/utils/itemTexts';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { AttributesOfLine, PillBonus, type PillCounts, type PillTable } from './lineAttributes';
import { LinePillsOf, type LineStep, LineStepRow } from './lineSteps';
import { ReslineDataInfo } from './reslineMessages';
import type { RidePanelExt } from './ridePanelExt';

const dayMs = 86_400_000;

/** The player's progress in one growth line. Its looks are numbered by rank. */
export class LineState {
  info = new ReslineDataInfo();
  /** The rank that its page shows. */
  curShowLayer = 0;
  /** True from a new rank until a look is put on. */
  hasNewLook = false;
  private _isOpened = false;
  private _page: RidePanelExt | null = null;
  private _lastAttributes: ReadonlyMap<number, number> | null = null;
  private _lastFighting = 0;
  private readonly _maxStarByRank = new Map<number, number>();
  private _skills: readonly (readonly [layer: number, skill: number])[] | null = null;

  constructor(readonly type: number) {
    for (const { q_modelID } of Q_resline_up.GetList()) {
      if (!q_modelID) continue;
      const [line, layer, star] = q_modelID.split('_').map(Number);
      if (line === type) this._maxStarByRank.set(layer, Math.max(star, this._maxStarByRank.get(layer) ?? 0));
    }
  }

  SetPanel(page: RidePanelExt): void {
    this._page = page;
  }

  GetReslineMainPanel = (): RidePanelExt | null => this._page;

  // Progress

  IsOpenedOnServer = (): boolean => this._isOpened;
  GetMaxModelId = (): number => this.info.reslineModelId;
  GetLayer = (): number => this.info.reslineModelId || this.GetEquipModelId();
  GetStars = (): number => this.info.reslineStar;
  GetMaxLayer = (): number => Math.max(0, ...this._maxStarByRank.keys());
  GetMaxstarByLayer = (layer: number): number | undefined => this._maxStarByRank.get(layer);
  /** Returns the stars that the player has in a rank: the current ones in the newest, all in earlier ones. */
  StarsIn = (layer: number): number =>
    layer === this.GetMaxModelId() ? this.GetStars() : (this.GetMaxstarByLayer(layer) ?? 0);
  GetCurShowStars = (): number => this.StarsIn(this.curShowLayer);

  get step(): LineStep {
    return { layer: this.GetLayer(), star: this.GetStars() };
  }

  get row(): Q_resline_up | undefined {
    return LineStepRow(this.type, this.step);
  }

  /** Returns the name of the look, as it is called for the player's job. */
  GetLookName(step = this.step): string {
    return LookNameFor(Mgr.player.mainPlayer.job, LineStepRow(this.type, step)?.q_name ?? '');
  }

  get nowBlessnum(): number {
    return this.info.exp;
  }

  /** When the blessing expires, in ranks where it does, in milliseconds since 1970. */
  get clearDate(): number {
    return this.info.advanceTime * 1000 + dayMs;
  }

  // Worn look and gear

  GetEquip = () => this.info.equips;
  /** Rank of the worn look; 0 if it is taken off. */
  GetEquipModelId = (): number => Math.max(0, this.info.rideReslineModelId);
  GetLastEquipModelId = (): number => Math.abs(this.info.rideReslineModelId);

  // Skills

  /** Ranks and ids of the skills, in the order of their cells on the page. */
  GetSkillArray(): readonly (readonly [layer: number, skill: number])[] {
    this._skills ??= Q_resline.GetList()
      .filter(({ q_id, q_skill }) => q_skill > 0 && q_id?.startsWith(`${this.type}_`))
      .sort((a, b) => (a.q_id! < b.q_id! ? -1 : 1))
      .map(({ q_id, q_skill }) => [Number(q_id!.split('_')[1]), q_skill] as const);
    return this._skills;
  }

  /** Returns the level of a skill; 0 if it isn't learned. */
  GetSysSkillLev = (skill: number): number =>
    this.info.euipSkillInfo.find(({ skillModelId }) => skillModelId === skill)?.skillLevel ?? 0;

  // Attributes

  /** Returns the pills for a rank and star; 0 stands for the current ones. */
  GetDanDataArr = (layer = 0, star = 0): PillTable =>
    LinePillsOf(LineStepRow(this.type, { layer: layer || this.GetMaxModelId(), star: star || this.GetStars() }));
  GetDanNumArr = (): PillCounts => [this.info.attList[0] ?? 0, this.info.attList[1] ?? 0];

  GetAtt(
    _rebirth: number,
    layer: number,
    star: number,
    pills = this.GetDanDataArr(layer, star),
    used = this.GetDanNumArr(),
  ) {
    return AttributesOfLine(this.type, { layer, star }, pills, used);
  }

  GetAttribute(...args: Parameters<LineState['GetAtt']>): AttributeInfo[] {
    return [...this.GetAtt(...args)].map(([type, value]) => new AttributeInfo({ type, value }));
  }

  CombatPowerAt(layer: number, star: number): number {
    return Math.round(ItemTexts.GetFightPowerByAttr(Object.fromEntries(this.GetAtt(0, layer, star))));
  }

  GetQnDanAttribute = (_rebirth: number, _layer: number, _star: number, pill: number, count: number, type: number) =>
    PillBonus(pill, count, type);

  /** Attributes before the last new rank; null if there was none since the login. */
  GetLastAtt = (): ReadonlyMap<number, number> | null => this._lastAttributes;
  GetLastFighting = (): number => this._lastFighting;

  // Messages of the server

  RecAllInfoToClient(info: ReslineDataInfo): void {
    this.RecReslineAddToClient();
    const { layer, star } = this.step;
    if (layer && layer !== info.reslineModelId) {
      this._lastAttributes = this.GetAtt(0, layer, star);
      this._lastFighting = this.CombatPowerAt(layer, star);
    }
    // The page stays at the rank that the player has turned to, until the line reaches another one.
    if (info.reslineModelId !== this.info.reslineModelId) this.curShowLayer = info.reslineModelId;
    this.info = info;
    if (layer && layer < this.GetLayer()) {
      this.hasNewLook = true;
      Mgr.backpack.OnLineUp(this.type, layer);
    }
  }

  RecReslineEquipSkillInfoToClient(skills: SkillInfo[]): void {
    this.info.euipSkillInfo = skills;
  }

  /** Marks a line as open that the player already had at the login, so that it isn't announced. */
  SetOpened(): void {
    this._isOpened = true;
  }

  /** Called when the line has been activated. The book boy's button appears then. */
  RecReslineAddToClient(): void {
    if (this._isOpened) return;
    this._isOpened = true;
    if (this.type === EnumResline.SHUTONG) BtnGroupUtil.MainPlayerLevelUpHandler();
  }
}
