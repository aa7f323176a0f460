import { beforeEach, expect, test } from 'vitest';
import { Long } from '#engine/net/long';
import { CollectRequests, UIHooks } from '#engine/ui/base/uiHooks';
import { Mgr } from '#game/main/mgr';
import { ReqGetMailAttachmentMessage } from '#game/module/mail/mailMessages';
import { ReqPlayerStopMessage } from '#game/module/map/mapMessages';
import { ReqMeltingToGameMessage, ResMeltingInfoToClientMessage } from '#game/module/melting/meltingMessages';
import { ResPersonalNoticeMessage } from '#game/module/player/playerMessages';
import {
  ReqReslineIllusionToGameMessage,
  ReqReslineStratumUpToGameMessage,
  ResReslineIllusionToClientMessage,
  ResReslineUpResultToClientMessage,
} from '#game/module/resline/reslineMessages';
import { touches } from '#platform/touch';
import { patch } from '../../../test/patch.ts';
import type { Message } from './protocol';
import { SentRequests } from './sentRequests';

const roundTripMs = 1000;
let now = 0;
let requests: SentRequests;

beforeEach(() => {
  now = 10_000;
  touches.now = () => now;
  requests = new SentRequests();
  patch(Mgr, {
    login: { roundTripMs },
    uiMgr: { VisibleWindows: () => [] },
    tips: { cues: { IsCue: () => false } },
  });
});

function receive(message: Message, afterMs = roundTripMs): void {
  now += afterMs;
  requests.OnReceived(message);
}

const advance = (reslineType: number) => new ReqReslineStratumUpToGameMessage({ reslineType });
const linesUnderWay = () => requests.GetUnanswered(ReqReslineStratumUpToGameMessage).map((one) => one.reslineType);

test('an answer belongs to the request that it is about, whatever the order', () => {
  for (const line of [1, 2]) requests.Add(advance(line), false);
  receive(new ResReslineUpResultToClientMessage({ reslineType: 2 }));
  expect(requests.GetAnswered(ReqReslineStratumUpToGameMessage)?.reslineType).toBe(2);
  expect(linesUnderWay()).toEqual([1]);
});

test('an answer that names nothing belongs to the oldest request', () => {
  const pieces = [7, 8].map((id) => new Long(id));
  for (const piece of pieces) requests.Add(new ReqMeltingToGameMessage({ itemList: [piece] }), false);
  receive(new ResMeltingInfoToClientMessage());
  expect(requests.GetUnanswered(ReqMeltingToGameMessage).map(({ itemList }) => itemList)).toEqual([[pieces[1]]]);
});

test('news about others leave a request under way, but end the wait once its answer is overdue', () => {
  requests.Add(advance(1), false);
  requests.Add(new ReqReslineIllusionToGameMessage(), false);
  receive(new ResReslineIllusionToClientMessage());
  // Without a declared answer, the next message of the module has to do.
  expect([linesUnderWay(), requests.GetUnanswered(ReqReslineIllusionToGameMessage)]).toEqual([[1], []]);
  receive(new ResReslineIllusionToClientMessage(), 2 * roundTripMs);
  expect(linesUnderWay()).toEqual([]);
});

test('a server that fills in other fields is understood', () => {
  requests.Add(advance(1), false);
  receive(new ResReslineUpResultToClientMessage({ reslineType: 0 }));
  expect(linesUnderWay()).toEqual([]);
});

test('a window’s requests are repeated if they ask for data, and the player hasn’t asked for other data since', () => {
  const ask = (id: number) => new ReqGetMailAttachmentMessage({ mailId: new Long(id) });
  for (const message of [new ReqPlayerStopMessage(), ask(1)]) requests.Add(message, false);
  const opening = requests.list;
  const repeated = () => requests.GetRepeatable(opening).map((message) => message.constructor);
  requests.Clear();
  expect(repeated()).toEqual([ReqGetMailAttachmentMessage]);
  requests.Add(ask(2), false);
  expect(repeated()).toEqual([]);
});

test('only requests that a window has sent itself are repeated with it, not an earlier one without an answer', () => {
  requests.Add(advance(1), false);
  now += 100;
  requests.Add(new ReqPlayerStopMessage(), false);
  // By then the list has forgotten the later one of the two, but not the first.
  now += roundTripMs + 5000;
  patch(UIHooks, { SentRequests: () => requests.list });
  const sent = CollectRequests(() => requests.Add(new ReqReslineIllusionToGameMessage(), false));
  expect(sent).toEqual([requests.list.at(-1)]);
});

test('a refusal ends all waits, and so does time', () => {
  requests.Add(advance(1), false);
  receive(new ResPersonalNoticeMessage({ type: 1 }));
  expect(linesUnderWay()).toEqual([]);
  requests.Add(advance(2), false);
  now += 4500 + roundTripMs;
  expect(linesUnderWay()).toEqual([]);
  // The next answer belongs to the next request.
  requests.Add(advance(2), false);
  receive(new ResReslineUpResultToClientMessage({ reslineType: 2 }));
  expect(linesUnderWay()).toEqual([]);
});

test('an answer opens no window after the player has turned away', () => {
  const mayOpen = (isRenewal: boolean, turnAway = () => {}) => {
    requests.Add(advance(1), isRenewal);
    turnAway();
    receive(new ResReslineUpResultToClientMessage({ reslineType: 1 }));
    return requests.mayOpenWindow;
  };
  const openAnother = () => {
    requests.OnClicked(requests.list);
    patch(Mgr.uiMgr, { VisibleWindows: () => [{ openPage: {} }] });
  };
  const abandon = () => requests.ForbidWindows(ReqReslineStratumUpToGameMessage);
  expect([mayOpen(false), mayOpen(true), mayOpen(false, abandon), mayOpen(false, openAnother)]).toEqual([
    true,
    false,
    false,
    false,
  ]);
});
