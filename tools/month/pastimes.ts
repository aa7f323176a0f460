import { Q_newfunc } from '../../src/game/data/bean/functions.ts';
import {
  ReqSmashEggInfoToGameMessage,
  ReqSmashEggToGameMessage,
  ResSmashEggActivitiesInfoMessage,
} from '../../src/game/module/dailyactivity/dailyactivityMessages.ts';
import {
  ReqApplyFriendMessage,
  ReqRecFriendInfoMessage,
  ResRecFriendListMessage,
} from '../../src/game/module/friend/friendMessages.ts';
import { EnumLucky } from '../../src/game/module/luckydraw/enumLucky.ts';
import {
  ReqLuckyDrawInfoClientToGameMessage,
  ReqLuckyDrawPerformClientToGameMessage,
  ResLuckyDrawInfoGameToClientMessage,
  ResLuckyDrawRouletteInfoGameToClientMessage,
} from '../../src/game/module/luckydraw/luckydrawMessages.ts';
import { EnumActivityType } from '../../src/game/ways/activityKinds.ts';
import { isPageOn } from '../../world/features/promotions/promotions.ts';
import { unpack } from './growth.ts';
import type { Habit } from './habits.ts';
import type { Act, SimulatedPlayer } from './simulatedPlayer.ts';

const lookSeconds = 2;
const tryFeatureSeconds = 30;
/** Seconds that the animation of a lucky draw or of an opening egg takes. */
const animationSeconds = 6;

/** Uses the free tries of the day: the wheel, the lantern and the golden eggs. */
function* useFreeDraws(person: SimulatedPlayer): Act {
  yield lookSeconds;
  const ask = (luckyDrawType: number) => new ReqLuckyDrawInfoClientToGameMessage({ luckyDrawType });
  const wheel = person.request(ask(EnumLucky.SPINWIN), ResLuckyDrawRouletteInfoGameToClientMessage);
  const lantern = person.request(ask(EnumLucky.RECHARGEOPENDRAW), ResLuckyDrawInfoGameToClientMessage);
  for (const [luckyDrawType, num] of [
    [EnumLucky.SPINWIN, wheel?.freeLuckyDrawNums ?? 0],
    [EnumLucky.RECHARGEOPENDRAW, lantern?.luckyDrawNums ?? 0],
  ])
    if (num > 0) {
      person.sendRequest(new ReqLuckyDrawPerformClientToGameMessage({ luckyDrawType, num }));
      yield animationSeconds;
    }
  if (isPageOn(person.player, EnumActivityType.S_GOLD_EGG)) yield* smashEggs(person);
  yield* unpack(person);
}

function* smashEggs(person: SimulatedPlayer): Act {
  const eggs = () => person.request(new ReqSmashEggInfoToGameMessage(), ResSmashEggActivitiesInfoMessage);
  for (let news = eggs(); news?.surplusNum; news = eggs()) {
    const index = [0, 1, 2].find((one) => !news!.indexs.includes(one))!;
    person.sendRequest(new ReqSmashEggToGameMessage({ index }));
    yield animationSeconds;
  }
}

/** Asks a new player for friendship each evening; residents accept. */
function* friends(person: SimulatedPlayer): Act {
  yield lookSeconds;
  const news = person.request(new ReqRecFriendInfoMessage(), ResRecFriendListMessage);
  const stranger = news?.recFriendInfos[0];
  if (stranger) person.sendRequest(new ReqApplyFriendMessage({ playerId: stranger.playerId }));
  yield lookSeconds;
}

const newTo = ({ level, diary }: SimulatedPlayer) =>
  Q_newfunc.GetList().filter(({ q_level, q_info }) => q_info && q_level > diary.seenLevel && q_level <= level);

/** Looks at features that have just opened. */
function* discover(person: SimulatedPlayer): Act {
  const { length } = newTo(person);
  person.diary.seenLevel = person.level;
  yield tryFeatureSeconds * length;
}

export const discovery: Habit = {
  name: 'new features',
  every: 0,
  isDue: (person) => newTo(person).length > 0,
  do: discover,
};
export const pastimes: readonly Habit[] = [
  discovery,
  { name: 'free draws', isDue: ({ level }) => level >= 12, do: useFreeDraws },
  { name: 'friends', isDue: ({ level }) => level >= 10, do: friends },
];
