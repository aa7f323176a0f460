import { Long } from '#engine/net/long';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { SentRequest } from '#engine/ui/base/uiHooks';
import { Mgr } from '#game/main/mgr';
import { touches } from '#platform/touch';
import type { Message, MessageClass } from './protocol';

/** Without an answer this long after the usual round trip, the request counts as lost. */
const maxAnswerMs = 4500;
// Each of these two messages may be the refusal of any request:
/** A notice, if its type is `refusalNoticeType`. */
const noticeId = 103103;
const refusalNoticeType = 1;
const lackOfGoldId = 103135;
/** The server takes its time for some answers, in addition to the round trip. */
const maxServerMs = 500;
/** Modules whose requests get no answer: movement, settings and reports of the client. */
const unansweredModules = new Set([101, 113, 301]);

interface RequestEntry extends SentRequest {
  readonly message: Message;
  readonly module: number;
  /** A message that arrives earlier was sent before the server had the request. */
  readonly answerableFrom: number;
  /** The answer should have arrived by then, if the connection is as fast as before. */
  readonly overdueFrom: number;
  /** Without an answer the request counts as lost by then. While files are downloaded, answers take many seconds. */
  readonly lostFrom: number;
  /** When the answer has arrived, or when it counts as lost. */
  answeredAt: number;
  /** No answer or refusal has arrived yet. */
  isUnanswered: boolean;
  /** Its answer has arrived. After a refusal it may still come, since some notices aren't refusals. */
  isAnswered: boolean;
  /** The answer must not open a window. */
  mustNotOpenWindow: boolean;
  /** The open page of the uppermost window right after the click; undefined if no click has caused the request. */
  pageAtClick?: MUIPanel | null;
}

const textOf = (message: Message): string =>
  message.getId() + JSON.stringify(message, (_, value) => (value instanceof Long ? value.hexValue : value));
const moduleOf = (id: number): number => Math.floor(id / 1000);
const ruleOf = ({ message }: RequestEntry) => (message.constructor as unknown as MessageClass).answerRule;
const isPending = ({ isUnanswered, lostFrom }: RequestEntry): boolean => isUnanswered && touches.now() < lostFrom;
/** The open page of the uppermost window. Cues don't count: the player hasn't turned to them. */
const topPage = (): MUIPanel | null =>
  Mgr.uiMgr.VisibleWindows().find((window) => !Mgr.tips.cues.IsCue(window))?.openPage ?? null;

/**
 * The requests of the last seconds, and which of them are answered. The protocol doesn't say which request a message
 * answers: some requests declare it (`AnswerRule`), all others are answered by the next message of their module.
 */
export class SentRequests {
  /** The latest last. */
  list: readonly RequestEntry[] = [];
  /** The latest request of each class, by its message id. */
  private readonly _latestById = new Map<number, Message>();
  /** The message that is being handled answers this request, as declared. */
  private _answeredRequest: RequestEntry | undefined;
  /** False while a message is handled that must not open a window, since the player has turned to something else. */
  mayOpenWindow = true;

  /** Requests of that class that are neither answered nor refused yet, the latest last. */
  GetUnanswered<M extends Message>(type: MessageClass<M>): M[] {
    return this.list.filter((one) => one.message instanceof type && isPending(one)).map(({ message }) => message as M);
  }

  /** While a message is handled: the request that it answers, if that is one of the class and declares its answer. */
  GetAnswered<M extends Message>(type: MessageClass<M>): M | undefined {
    const message = this._answeredRequest?.message;
    return message instanceof type ? (message as M) : undefined;
  }

  /**
   * While a message is handled: true if the player has made another request of the class after the one that it answers,
   * and the answer to that is still to come. An earlier request without an answer doesn't count.
   */
  IsOutdated<M extends Message>(type: MessageClass<M>, isAffected: (request: M) => boolean = () => true): boolean {
    const answered = this._answeredRequest;
    const laterRequests = answered ? this.list.slice(this.list.indexOf(answered) + 1) : [];
    return laterRequests.some(
      (one) => one.message instanceof type && isPending(one) && isAffected(one.message as unknown as M),
    );
  }

  /** The player has turned away: answers to these requests must not open a window. */
  ForbidWindows<M extends Message>(type: MessageClass<M>, isAffected: (request: M) => boolean = () => true): void {
    for (const one of this.list)
      if (one.message instanceof type && isAffected(one.message as M)) one.mustNotOpenWindow = true;
  }

  Add(message: Message, mustNotOpenWindow: boolean): void {
    const now = touches.now();
    const module = moduleOf(message.getId());
    const { roundTripMs } = Mgr.login;
    const lostFrom = now + roundTripMs + maxAnswerMs;
    const entry: RequestEntry = {
      message,
      module,
      sentAt: now,
      // The connection may have become faster since the round trip was measured.
      answerableFrom: now + roundTripMs / 2,
      overdueFrom: now + 2 * roundTripMs + maxServerMs,
      lostFrom,
      answeredAt: unansweredModules.has(module) ? now + roundTripMs : lostFrom,
      isUnanswered: true,
      isAnswered: false,
      mustNotOpenWindow,
    };
    this.list = [...this.list.filter((one) => one.answeredAt > now - maxAnswerMs), entry];
    this._latestById.set(message.getId(), message);
  }

  /**
   * Returns the messages of a window's requests that may be sent again: those that ask for data, that weren't followed
   * by a different one of their class, whose answer they would replace, and that nothing else has sent again already.
   */
  GetRepeatable(requests: readonly SentRequest[]): Message[] {
    const messages = (requests as readonly RequestEntry[])
      .filter(({ module }) => !unansweredModules.has(module))
      .map(({ message }) => message);
    const texts = new Set(messages.map(textOf));
    const pendingTexts = new Set(this.list.filter(isPending).map(({ message }) => textOf(message)));
    return messages.filter(
      (message) => texts.has(textOf(this._latestById.get(message.getId())!)) && !pendingTexts.has(textOf(message)),
    );
  }

  /** Called when a click has sent these requests. */
  OnClicked(requests: readonly SentRequest[]): void {
    for (const one of this.list) if (requests.includes(one)) one.pageAtClick = topPage();
  }

  /** Called before a message is handled. */
  OnReceived(message: Message & { type?: number }): void {
    const id = message.getId();
    const module = moduleOf(id);
    const isRefusal = id === lackOfGoldId || (id === noticeId && message.type === refusalNoticeType);
    this._answeredRequest = this._FindAnsweredRequest(message);
    const { _answeredRequest: answered } = this;
    this.mayOpenWindow = this._MayOpenWindow(answered ?? this.list.findLast((one) => one.module === module));
    if (answered) answered.isAnswered = true;
    const now = touches.now();
    for (const one of this.list) {
      const isOfModule = one.module === module;
      if ((isRefusal || isOfModule) && one.answeredAt > now) one.answeredAt = now;
      // A server may answer with another message than the declared one.
      const isOther = isOfModule && (!ruleOf(one) || (!answered && now >= one.overdueFrom));
      if (isRefusal || one === answered || isOther) one.isUnanswered = false;
    }
  }

  /** Called when a message has been handled. */
  OnHandled(): void {
    this._answeredRequest = undefined;
    this.mayOpenWindow = true;
  }

  /** The connection was lost: what was sent before isn't answered any more. */
  Clear(): void {
    const now = touches.now();
    for (const one of this.list) one.answeredAt = Math.min(one.answeredAt, now);
    this.list = [];
  }

  /** The request that the message answers, as declared. */
  private _FindAnsweredRequest(message: Message): RequestEntry | undefined {
    const candidates = this.list.filter((one) => !one.isAnswered && ruleOf(one)?.answer.id === message.getId());
    // After a refusal the player has asked again, so the pending requests come first; then the oldest.
    candidates.sort((a, b) => Number(isPending(b)) - Number(isPending(a)));
    const fitting = candidates.find((one) => ruleOf(one)!.isAnswerTo?.(one.message, message) ?? true);
    // A server may fill in the fields differently.
    const [only] = candidates;
    return fitting ?? (candidates.length === 1 && touches.now() >= only.answerableFrom ? only : undefined);
  }

  /** False if the player has turned to another window or page since the click that has sent the request. */
  private _MayOpenWindow(request: RequestEntry | undefined): boolean {
    if (!request || request.answeredAt <= touches.now() - maxAnswerMs) return true;
    return !request.mustNotOpenWindow && (request.pageAtClick === undefined || request.pageAtClick === topPage());
  }
}
