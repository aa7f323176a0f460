import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { Long } from '#engine/net/long';
import { TimerUtil } from '#engine/utils/timerUtil';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { EnumAttribute, EnumBaseAttribute, EnumMoney } from '#game/data/attributeIds';
import { EnumEventType, GameEvent } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { ChannelUtil } from '#game/ways/channelUtil';
import { events } from '#platform/events';
import {
  AutoFightState,
  BroadcastFightAttriChangeMessage,
  BroadcastPlayerAttriChangeMessage,
  ReqAutoEndMessage,
  ReqAutoStartMessage,
  ResAutoStartStateMessage,
  ResMyPlayerInfoMessage,
  ResPlayerAddExpMessage,
  ResPlayerAttributesChangeMessage,
  ResPlayerCurrencyInfoMessage,
  ResPlayerDieMessage,
  ResReviveSuccessMessage,
} from './playerMessages';
import { PlayerModMgr } from './playerModMgr';
import { BasisAttriInfo, CurrencyInfo, FightAttributeInfo, MyPlayerInfo } from './playerRecords';

const { LEVEL, HP, NUQI } = EnumBaseAttribute;
const ownId = new Long(7);
const otherId = new Long(8);

let player: PlayerModMgr;
let calls: string[];
let own: ReturnType<typeof CreateFigure>;
let other: ReturnType<typeof CreateFigure>;

const CreateFigure = (nCurLevel: number) => ({
  nCurLevel,
  nCurHp: 50,
  curPkMode: 0,
  UpdateLevel: vi.fn(),
  UpdateHp: vi.fn(),
  SetMoveSpeed: vi.fn(),
  DoDeadState: vi.fn(),
  DoReviveState: vi.fn(),
  ClearActiveState: vi.fn(),
});

/** Records its calls, and does nothing. */
const CreateCallLog = (name: string) =>
  new Proxy(
    {},
    { get: (_, method) => (value?: unknown) => void calls.push(`${name}.${String(method)}(${value ?? ''})`) },
  );

beforeEach(() => {
  calls = [];
  own = CreateFigure(40);
  other = CreateFigure(12);
  player = new PlayerModMgr();
  player.mainPlayer.sid = ownId;
  player.shortPanel = CreateCallLog('hud') as never;
  player.roleHeadPanel = CreateCallLog('head') as never;
  patch(Mgr, {
    Entered() {},
    player,
    mainPlayer: own,
    login: { j_createRole: false },
    map: { preActionSpeed: 0, CheckTargetOnRemove: vi.fn(), UpdateHp: vi.fn() },
    sceneObj: {
      CreateObject: () => calls.push('figure'),
      // Finds only the ids 7 and 8. Any other, such as the 9 used below, gives null like a player
      // out of sight.
      FindObject: (gid: number) => ({ [ownId.toGID()]: own, [otherId.toGID()]: other })[gid] ?? null,
    },
    uiMgr: {
      // All other panels count as closed, so optional calls on them, such as the one in
      // `UpdatePkMode`, are skipped.
      GetPanelByType: (name: string) => (name === 'PlayerPanelExt' ? { _equipPanel: CreateCallLog('role') } : null),
      RefreshWindows() {},
    },
    backpack: { RecItemInfos: () => calls.push('bag'), OnLevelUp() {} },
    majorevents: { OnActivityStateChanged() {} },
    dailyactivity: { SendReqDailyActivitiesBriefInfoMessage() {} },
    equip: { InitEquip: () => calls.push('equips'), GetEquipsByType: () => [1, 2] },
  });
  // Must come before the new spies, or it would remove them again. It also keeps calls counted in
  // one test out of the next.
  vi.restoreAllMocks();
  vi.spyOn(EffectUtil, 'LevelUpEffect').mockImplementation(() => {});
  vi.spyOn(BtnGroupUtil, 'CheckInit').mockImplementation(() => {});
  vi.spyOn(BtnGroupUtil, 'MainPlayerLevelUpHandler').mockImplementation(() => {});
  vi.spyOn(ChannelUtil, 'OnGame_Login').mockImplementation(((isNew = false) => calls.push(`login ${isNew}`)) as never);
});

const AttributeChange = (playerid: Long, type: number, value: number) =>
  patch(new BroadcastPlayerAttriChangeMessage(), {
    playerid,
    basisAttriInfo: patch(new BasisAttriInfo(), { type, value }),
  });

test.each([
  [true, ['login true', 'login false']],
  [false, ['login false']],
])(
  'the record fills the player before the figure is made, and the screens after it (new role: %s)',
  (isNew, logins) => {
    Mgr.login.j_createRole = isNew;
    const basisAttriInfos = [patch(new BasisAttriInfo(), { type: LEVEL, value: 40 })];
    const ids = { personId: ownId, guildId: new Long() };
    const myPlayerInfo = patch(new MyPlayerInfo(), ids, {
      name: '独孤',
      gmLevel: 2,
      pkState: 3,
      basisAttriInfos,
    });
    // Logs the level at the moment the figure is made: `figure 40` proves that the attributes were
    // filled in by then.
    Mgr.sceneObj.CreateObject = () => void calls.push(`figure ${player.mainPlayer.attributeData.level}`);
    player.RecvResMyPlayerInfoMessage(patch(new ResMyPlayerInfoMessage(), { myPlayerInfo }));
    expect(calls).toEqual([
      'figure 40',
      ...logins,
      'bag',
      'head.ChangeModelText(3)',
      'head.UpdatePanel()',
      'hud.UpdateBaseInfo()',
      'equips',
    ]);
    // The flag for a new role is cleared after use, so a later record in the same session would
    // log only `login false`.
    expect([player.mainPlayer.isGM, own.curPkMode, Mgr.login.j_createRole]).toEqual([true, 3, false]);
    // Changing the array that was handed out must not shorten what the next read returns.
    player.mainPlayer.equips.pop();
    expect(player.mainPlayer.equips).toEqual([1, 2]);
  },
);

test('the new level is set before its event; only a higher one has an effect', () => {
  const levels: number[] = [];
  const LogLevel = () => levels.push(player.mainPlayer.attributeData.level);
  // `GameEvent` is shared by all tests, so the listener is removed again before the expectations,
  // which may throw.
  GameEvent.playerLevelUp.Add(LogLevel, null);
  player.RecvBroadcastPlayerAttriChangeMessage(AttributeChange(ownId, LEVEL, 41));
  player.RecvBroadcastPlayerAttriChangeMessage(AttributeChange(ownId, LEVEL, 40));
  player.RecvBroadcastPlayerAttriChangeMessage(AttributeChange(otherId, LEVEL, 13));
  player.RecvBroadcastPlayerAttriChangeMessage(AttributeChange(new Long(9), HP, 13));
  GameEvent.playerLevelUp.Remove(LogLevel, null);
  expect(levels).toEqual([41, 40]);
  // 41 is above the own figure's 40, and 13 above the other's 12. The return to 40 fires the event
  // but has no effect, and the message for id 9 finds no figure.
  expect(vi.mocked(EffectUtil.LevelUpEffect).mock.calls).toEqual([[own], [other]]);
  expect(player.mainPlayer.attributeData.level).toBe(40);
});

test.each([
  [
    'all players',
    (attributeChange: FightAttributeInfo) =>
      player.RecvBroadcastFightAttriChangeMessage(
        patch(new BroadcastFightAttriChangeMessage(), { playerid: ownId, attributeChange }),
      ),
  ],
  [
    'the player alone',
    (change: FightAttributeInfo) =>
      player.RecvResPlayerAttributesChangeMessage(
        patch(new ResPlayerAttributesChangeMessage(), { attributeChangeList: [change] }),
      ),
  ],
])('a new speed sent to %s counts at once, but a lower one doesn’t for moves already made', (_, ReceiveChange) => {
  for (const value of [300, 250])
    ReceiveChange(patch(new FightAttributeInfo(), { type: EnumAttribute.MOVE_SPEED, value }));
  // The map's speed rises from 0 to 300 and stays there when 250 arrives, while the figure is
  // given 250 at once.
  expect([Mgr.map.preActionSpeed, own.SetMoveSpeed.mock.lastCall]).toEqual([300, [250]]);
});

// Amounts above 10000 are cut to whole units of 10000: 6000 + 5000 = 11000 gives `1w`, and 25000
// gives `2w`. Exactly 10000 is still written out, and zero shows nothing.
test.each([
  [[], ''],
  [[6000, 5000], '1w'],
  [[10_000], '10000'],
  [[25_000], '2w'],
])('a minute of auto-fight with the experience %j shows "%s"', (gains, text) => {
  const ReceiveExp = (gain: number, reason: number) => {
    // The message carries the experience within the level, not the gain, so the gain is added to
    // the present amount.
    const exp = player.mainPlayer.curExp + gain;
    player.RecvResPlayerAddExpMessage(patch(new ResPlayerAddExpMessage(), { exp, reason }));
  };
  // Must not count, because starting auto-fight sets the sum to zero.
  ReceiveExp(900, 125);
  player._StartAutoFight();
  for (const gain of gains) ReceiveExp(gain, 125);
  // Neither a gain with another reason nor a loss may change the sum. With no other gains the text
  // must stay empty, so either one would show.
  ReceiveExp(700, 3);
  ReceiveExp(-50, 125);
  calls = [];
  // The period is 60 seconds: nothing may appear after 59, and the next step passes the mark at
  // 60.1.
  TimerUtil.OnFrame(59);
  expect(calls).toEqual([]);
  TimerUtil.OnFrame(1.1);
  expect(calls).toEqual([`hud.UpdateExpShow(${text})`]);
  player._StopAutoFight();
  // Stopping clears the text on the panel, which is logged too. The 61 seconds that follow would
  // reveal a timer that is still running.
  calls = [];
  TimerUtil.OnFrame(61);
  expect(calls).toEqual([]);
});

/** Returns the classes of the requests that follow. */
function recordRequests(): unknown[] {
  const sentTypes: unknown[] = [];
  // The empty `sceneMap` has no `bChangingState`; if that were set, `TryStartAutoFight` would
  // return without sending.
  patch(Mgr, { msgMgr: { Send: (message: object) => sentTypes.push(message.constructor) }, sceneMap: {} });
  return sentTypes;
}

test('auto-fight that is stopped and started again in one moment can still be stopped', () => {
  const sentTypes = recordRequests();
  const ReceiveState = (result: number) =>
    player.RecvResAutoStartStateMessage(patch(new ResAutoStartStateMessage(), { result }));
  player.TryStartAutoFight();
  ReceiveState(AutoFightState.ON);
  player.TryStopAutoFight();
  player.TryStartAutoFight();
  // This answers the stop.
  ReceiveState(AutoFightState.OFF);
  // The late OFF came while auto-fight was on and ON was requested, so it didn't count as the
  // answer to the last request. That request is still pending, and therefore this call sends a
  // stop although `isAutoFight` is false.
  player.StopAutoFightIfOn();
  expect(sentTypes).toEqual([ReqAutoStartMessage, ReqAutoEndMessage, ReqAutoStartMessage, ReqAutoEndMessage]);
  // Answers the second start. The pending request is OFF by now and stays so, which leaves
  // auto-fight on but no longer wanted.
  ReceiveState(AutoFightState.ON);
  expect([player.isAutoFight, player.isAutoFightWanted]).toEqual([true, false]);
});

test('new money updates the screens that show prices', () => {
  const currencyInfo = patch(new CurrencyInfo(), { type: EnumMoney.GOLD, value: 9 });
  const OnGoodsChanged = vi.fn();
  events.on(EnumEventType.GAME_GOODS_CHANGED, OnGoodsChanged);
  player.RecvResPlayerCurrencyInfoMessage(patch(new ResPlayerCurrencyInfoMessage(), { currencyInfo }));
  expect([player.mainPlayer.attributeData.gold, calls]).toEqual([9, ['head.UpdatePanel()']]);
  expect(OnGoodsChanged).toHaveBeenCalledTimes(1);
});

test('rage from own attacks has no limit until the server sets it', () => {
  for (let i = 0; i < 21; i++) player.UpdateNuqiValue();
  // The local sum runs past 100 without being cut. The server's 100 below then replaces it and
  // isn't added.
  expect(player.mainPlayer.attributeData.nuqi).toBe(105);
  // Drops the HUD updates that the 21 attacks have logged.
  calls = [];
  player.RecvBroadcastPlayerAttriChangeMessage(AttributeChange(ownId, NUQI, 100));
  expect(calls).toEqual(['hud.UpdateNuqi()', 'role.UpdateInfo()']);
  expect(player.mainPlayer.attributeData.nuqi).toBe(100);
});

test('defeat and revival change the figure, and deselect a dead target; players out of sight are ignored', () => {
  for (const personId of [otherId, new Long(9)]) {
    player.RecvResPlayerDieMessage(patch(new ResPlayerDieMessage(), { personId, panel: 1 }));
    player.RecvResReviveSuccessMessage(patch(new ResReviveSuccessMessage(), { personId }));
  }
  expect([other.DoDeadState.mock.calls.length, other.DoReviveState.mock.calls.length]).toEqual([1, 1]);
  expect(vi.mocked(Mgr.map.CheckTargetOnRemove).mock.calls).toEqual([[other]]);
});
