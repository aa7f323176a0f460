import { EscapeMarkup } from '#engine/common/markup';
import { LoadMgr } from '#engine/loader/loadMgr';
import { STATE_UNCHECK } from '#engine/ui/base/checkBox';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { MUIPanel } from '#engine/ui/base/panel';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { UIModel } from '#game/base/effect/uiModel';
import { Mgr } from '#game/main/mgr';
import { CreatePlayerFigure } from '#game/module/player/heroModel';
import { TipsEnum } from '#game/module/tips/tipsEnum';
import { ResUrl } from '#game/resources/resUrl';
import { jianghuyingxiongbang } from '#game/ui/jingjichang';
import { ItemUtil } from '#game/utils/itemUtil';
import { ShowRows } from '#game/utils/parts';
import { TextUtil } from '#game/utils/textUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import { OpponentLooks } from './arenaFighters';
import type { Opponent } from './arenaModMgr';
import { jianghuyingxiongbangListsExt } from './jianghuyingxiongbangListsExt';

const honourCurrencyId = -8;
const triesPriceGold = 50;
const refreshIntervalMs = 2000;
const unknownText = '???';
const coolDownColor = 0xff7a5a;
const readyColor = 0x7fe09a;
const modelScale = 0.8;
/** Distance in pixels from the upper edge of an opponent's area to the figure's feet. */
const feetBelowTopPx = 295;
/** The duel's background, loaded ahead: a player who opens this page will probably see it. */
const duelBackgroundFiles = ['json', 'png'].map((kind) => `res/ui/image/other/ground-duel.${kind}`);

interface OpponentSlot {
  area: MUIImage;
  labels: readonly [rank: MUILabel, name: MUILabel, power: MUILabel];
  opponent?: Opponent;
}

/** The arena page: three opponents, the first four of the ranking, and the player's own rank. */
export class jianghuyingxiongbangExt extends jianghuyingxiongbang {
  private _slots: readonly OpponentSlot[] = [];
  private _timerId = 0;
  private _lastTime = Number.NEGATIVE_INFINITY;

  override Init(): void {
    super.Init();
    Mgr.arena._jjPnael = this;
    this._slots = [
      { area: this.imgModel2, labels: [this.labKeTiaoZhan11, this.labName11111, this.labZhanDouLi11111] },
      { area: this.imgModel, labels: [this.labKeTiaoZhan1, this.labName1111, this.labZhanDouLi1111] },
      { area: this.imgModel3, labels: [this.labKeTiaoZhan111, this.labName111111, this.labZhanDouLi111111] },
    ];
    for (const slot of this._slots) {
      slot.area.SetTouchEnabled(true);
      slot.area.ignoresDoubleTaps = true;
      slot.area.OnClick(() => this.Challenge(slot.opponent));
    }
    for (const coin of [this.imgYuanBao, this.imgYuanBao1]) coin.SetImage(ResUrl.GetItemIconKey(honourCurrencyId)!);
    this.btnJia.OnClick(() => this._BuyTries());
    this.btnDaoJiShi.OnClick(() => this._ClearCoolDown());
    this.btnShuaXing.OnClick(() => this._RefreshOpponents());
    this.sbtnGangYu.OnClick(() => this.Update());
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.arena.RequestLists(false);
    LoadMgr.PreloadFiles(duelBackgroundFiles);
    this._timerId = TimerUtil.TimeUpdate(this.onTimer, this, 1);
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    TimerUtil.ClearTimeUpdate(this._timerId);
  }

  override Update(): void {
    const { arena } = Mgr;
    const rank = arena._arenaInfo?.rank ?? 0;
    const RewardCountOf = (text: string | null) => ItemUtil.ParseReward(text)[0]?.itemNum ?? 0;
    const [ownReward, betterReward] = arena.GetAwardByRank(rank);
    this.labZhanLiZhi.FormatHtmlText(Mgr.fightpower.fightPower);
    this.labPaiMingZhi.FormatHtmlText(`第 ${rank || unknownText} 名`);
    this.labJiangLiZhi.FormatHtmlText(RewardCountOf(ownReward));
    this.labJiangLiZhi2.FormatHtmlText(RewardCountOf(betterReward));
    this.labCiShu.FormatHtmlText(arena.GetAvailableChallengeCount());
    this.onTimer();
    for (const [i, slot] of this._slots.entries()) this._FillSlot(slot, arena.opponents[i]);
    ShowRows(this.imgLists, jianghuyingxiongbangListsExt, arena.topRanks, (row, leader) =>
      row.SetData(leader, () => this.Challenge(leader)),
    );
  }

  private _FillSlot(slot: OpponentSlot, opponent: Opponent | undefined): void {
    const { area, labels } = slot;
    const isOwn = opponent?.playerid.Equal(Mgr.player.mainPlayer.sid);
    const power = isOwn ? Mgr.fightpower.fightPower : opponent?.fightpower;
    for (const [i, value] of [opponent?.rank, EscapeMarkup(opponent?.name) || null, power].entries())
      labels[i].FormatHtmlText(value ?? unknownText);
    slot.opponent = opponent;
    this._ShowFigure(area, opponent);
  }

  private readonly _figures = new Map<MUIImage, { model: UIModel; looksKey: string }>();

  private _ShowFigure(area: MUIImage, opponent: Opponent | undefined): void {
    const hasWings = this.sbtnGangYu.GetState() === STATE_UNCHECK;
    const looksKey = opponent ? `${opponent.playerid}/${opponent.brief ? 1 : 0}/${hasWings}` : '';
    const shownFigure = this._figures.get(area);
    if (shownFigure?.looksKey === looksKey) return;
    shownFigure?.model.Dispose();
    this._figures.delete(area);
    if (!opponent) return;
    const model = CreatePlayerFigure({ ...OpponentLooks(opponent), ...(hasWings ? {} : { armorShowId: 0 }) });
    model.setScale(modelScale);
    model.setPosition(area.width / 2, area.height - feetBelowTopPx);
    area.addChild(model);
    this._figures.set(area, { model, looksKey });
    MUIPanel.CallOnClose(area, () => {
      if (this._figures.get(area)?.model !== model) return;
      model.Dispose();
      this._figures.delete(area);
    });
  }

  /** Requests a duel. The server decides whether it is allowed. */
  Challenge(opponent: Opponent | undefined): void {
    if (!opponent) return;
    Mgr.arena.SendReqStartArenaMessage({ index: opponent.rank, personId: opponent.playerid });
    Mgr.arena.SendReqArenaMonsterInfoMessage({ arenaId: opponent.playerid });
  }

  onTimer(): void {
    this.labShiJian2.FormatHtmlText(TimeUtil.SecondToDHMS2(Math.max(0, Mgr.arena.GetCountdown())));
    this.labShiJian2.SetColor(Mgr.arena.CheckNeedClearCoolDown(true) ? coolDownColor : readyColor);
  }

  private _AskToPay(question: string, price: number, Send: () => void): void {
    const missingGold = price - Mgr.player.mainPlayer.attributeData.TotalGold();
    if (missingGold > 0) Mgr.tips.alert.NoEnoughGold(missingGold);
    else Mgr.tips.alert.Show(TextUtil.FormatStr(question, [price]), TipsEnum.BUTTON_SURE_AND_FALSE, { _onFunc: Send });
  }

  private _BuyTries(): void {
    if (Mgr.arena.CheckBuyChallengeCount())
      this._AskToPay('是否花费{1}元宝购买挑战次数?', triesPriceGold, () => Mgr.arena.SendReqBuyJoinArenaCountMessage());
  }

  private _ClearCoolDown(): void {
    if (Mgr.arena.CheckNeedClearCoolDown())
      this._AskToPay('是否花费{1}元宝清除冷却时间?', Mgr.arena.GetCoolDownCostGold(), () =>
        Mgr.arena.SendReqClearArenaCoolDownMessage(),
      );
  }

  private _RefreshOpponents(): void {
    const now = TimerUtil.GetGameTimer();
    if (now - this._lastTime < refreshIntervalMs) return;
    this._lastTime = now;
    Mgr.arena.RequestLists();
  }
}
