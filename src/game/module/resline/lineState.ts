import { Q_resline, Q_resline_up } from '#game/data/bean/growthLines';
import { EnumResline } from '#game/data/enumResline';
import { LookNameFor } from '#game/data/lineNames';
import { Mgr } from '#game/main/mgr';
import { AttributeInfo } from '#game/module/backpack/backpackMessages';
import type { RidePanelExt } from '#game/module/player/ridePanelExt';
import type { SkillInfo } from '#game/module/skill/skillMessages';
import { ItemTexts } from '#game/utils/itemTexts';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { PillsOf, RowOf, type Step } from './lineSteps';
import { LineGives, type PillCounts, PillsGive, type PillTable } from './lineStrength';
import { ReslineDataInfo } from './reslineMessages';

const dayLength = 86_400_000;

/** What the player has of one growth line, and what follows from it. A look's number is its layer. */
export class LineState {
  info = new ReslineDataInfo();
  /** The rank that its page shows. */
  curShowLayer = 0;
  private _isOpened = false;
  private _page: RidePanelExt | null = null;
  private _lastAtt: ReadonlyMap<number, number> | null = null;
  private _lastFighting = 0;
  private readonly _starsOf = new Map<number, number>();
  private _skills: readonly (readonly [layer: number, skill: number])[] | null = null;

  constructor(readonly type: number) {
    for (const { q_modelID } of Q_resline_up.GetList()) {
      const [line, layer, star] = q_modelID!.split('_').map(Number);
      if (line === type) this._starsOf.set(layer, Math.max(star, this._starsOf.get(layer) ?? 0));
    }
  }

  SetPanel(page: RidePanelExt): void {
    this._page = page;
  }

  GetReslineMainPanel = (): RidePanelExt | null => this._page;

  // Where it stands

  IsOpenedOnServer = (): boolean => this._isOpened;
  GetMaxModelId = (): number => this.info.reslineModelId;
  GetLayer = (): number => this.info.reslineModelId || this.GetEquipModelId();
  GetStars = (): number => this.info.reslineStar;
  GetMaxLayer = (): number => this._starsOf.size;
  GetMaxstarByLayer = (layer: number): number | undefined => this._starsOf.get(layer);
  GetCurShowStars = (): number =>
    this.curShowLayer === this.GetMaxModelId() ? this.GetStars() : (this.GetMaxstarByLayer(this.curShowLayer) ?? 0);

  get step(): Step {
    return { layer: this.GetLayer(), star: this.GetStars() };
  }

  get row(): Q_resline_up | undefined {
    return RowOf(this.type, this.step);
  }

  /** As who wears it calls it. */
  GetLookName(step = this.step): string {
    return LookNameFor(Mgr.player.mainPlayer.job, RowOf(this.type, step)?.q_name ?? '');
  }

  get nowBlessnum(): number {
    return this.info.exp;
  }

  /** When the blessing of a layer on which it doesn't last is lost, in milliseconds since 1970. */
  get clearDate(): number {
    return this.info.advanceTime * 1000 + dayLength;
  }

  // What is worn

  GetEquip = () => this.info.equips;
  /** 0 while the look is taken off. */
  GetEquipModelId = (): number => Math.max(0, this.info.rideReslineModelId);
  GetLastEquipModelId = (): number => Math.abs(this.info.rideReslineModelId);
  /** What he puts on again: the look that he has chosen last, at first the newest. */
  GetOwnLook = (): number => this.GetLastEquipModelId() || this.GetLayer();

  // Skills

  /** In the order of their places on the page. */
  GetSkillArray(): readonly (readonly [layer: number, skill: number])[] {
    this._skills ??= Q_resline.GetList()
      .filter(({ q_id, q_skill }) => q_skill > 0 && q_id!.startsWith(`${this.type}_`))
      .sort((a, b) => (a.q_id! < b.q_id! ? -1 : 1))
      .map(({ q_id, q_skill }) => [Number(q_id!.split('_')[1]), q_skill] as const);
    return this._skills;
  }

  /** 0 for one that isn't learned yet. */
  GetSysSkillLev = (skill: number): number =>
    this.info.euipSkillInfo.find(({ skillModelId }) => skillModelId === skill)?.skillLevel ?? 0;

  // What it gives

  /** Without a star, or with 0, that of the current one. */
  GetDanDataArr = (layer = 0, star = 0): PillTable =>
    PillsOf(RowOf(this.type, { layer: layer || this.GetMaxModelId(), star: star || this.GetStars() }));
  GetDanNumArr = (): PillCounts => [this.info.attList[0] ?? 0, this.info.attList[1] ?? 0];

  GetAtt(
    _rebirth: number,
    layer: number,
    star: number,
    pills = this.GetDanDataArr(layer, star),
    used = this.GetDanNumArr(),
  ) {
    return LineGives(this.type, { layer, star }, pills, used);
  }

  GetAttribute(...asked: Parameters<LineState['GetAtt']>): AttributeInfo[] {
    return [...this.GetAtt(...asked)].map(([type, value]) => new AttributeInfo({ type, value }));
  }

  PowerAt(layer: number, star: number): number {
    return Math.round(ItemTexts.GetFightPowerByAttr(Object.fromEntries(this.GetAtt(0, layer, star))));
  }

  GetQnDanAttribute = (_rebirth: number, _layer: number, _star: number, pill: number, count: number, type: number) =>
    PillsGive(pill, count, type);

  /** Before the last new layer; nothing until there has been one. */
  GetLastAtt = (): ReadonlyMap<number, number> | null => this._lastAtt;
  GetLastFighting = (): number => this._lastFighting;

  // What the server says

  RecAllInfoToClient(info: ReslineDataInfo): void {
    this.RecReslineAddToClient();
    const { layer, star } = this.step;
    if (layer && layer !== info.reslineModelId) {
      this._lastAtt = this.GetAtt(0, layer, star);
      this._lastFighting = this.PowerAt(layer, star);
    }
    // The page stays at the rank that the player has turned to, until the line itself has another one.
    if (info.reslineModelId !== this.info.reslineModelId) this.curShowLayer = info.reslineModelId;
    this.info = info;
    if (layer && layer < this.GetLayer()) Mgr.backpack.OnLineUp(this.type, layer);
  }

  RecReslineEquipSkillInfoToClient(skills: SkillInfo[]): void {
    this.info.euipSkillInfo = skills;
  }

  /** He had it before he came: nothing is new. */
  SetOpened(): void {
    this._isOpened = true;
  }

  /** The companion's button waits for this. */
  RecReslineAddToClient(): void {
    if (this._isOpened) return;
    this._isOpened = true;
    if (this.type === EnumResline.SHUTONG) BtnGroupUtil.MainPlayerLevelUpHandler();
  }
}
