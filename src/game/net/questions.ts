import { Long } from '#engine/net/long';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { Question } from '#engine/ui/base/uiHooks';
import { Mgr } from '#game/main/mgr';
import { touches } from '#platform/touch';
import type { Message } from './protocol';

/** A request that isn't answered by then won't be: the connection was lost. */
const maxAnswerMs = 4500;
// Each of these two messages may be the refusal of any request:
/** A notice, if its type is `inMiddle`. */
const notice = 103103;
const inMiddle = 1;
const lackOfGold = 103135;
/** Modules whose requests get no answer: movement, settings and reports of the client. */
const unansweredModules = new Set([101, 113, 301]);

interface Asked extends Question {
  readonly message: Message;
  readonly module: number;
  /** Time at which the answer should arrive if the connection is as fast as before. */
  readonly usual: number;
  /** The uppermost window right after the press; undefined if the request wasn't caused by one. */
  window?: MUIPanel | null;
}

const textOf = (message: Message): string =>
  message.getId() + JSON.stringify(message, (_, value) => (value instanceof Long ? value.hexValue : value));
const moduleOf = (id: number): number => Math.floor(id / 1000);
/** Strips at the edge don't count, since they open and close by themselves. */
const uppermost = (): MUIPanel | null => Mgr.uiMgr.Windows().find((window) => window !== Mgr.tips.cues.strip) ?? null;

/** The last requests, and whether they were answered. The next message of the same module counts as the answer. */
export class Questions {
  /** Those of the last seconds, the latest last. */
  list: readonly Asked[] = [];
  /** Earlier requests of the button that is being pressed. */
  before: readonly Question[] = [];

  /** True if the button that is being pressed has sent the same request before, and the answer is still to come. */
  IsRepeated(message: Message): boolean {
    const now = touches.now();
    const IsOpen = (one: Asked) => one.answeredAt > now && this.before.includes(one);
    return this.list.some((one) => IsOpen(one) && textOf(one.message) === textOf(message));
  }

  Ask(message: Message): void {
    const now = touches.now();
    const module = moduleOf(message.getId());
    const usual = now + (Mgr.login.heartCostTime ?? 0);
    const answeredAt = unansweredModules.has(module) ? usual : now + maxAnswerMs;
    this.list = [
      ...this.list.filter((one) => one.answeredAt > now - maxAnswerMs),
      { message, module, usual, answeredAt },
    ];
  }

  Hear(message: Message & { type?: number }): void {
    const id = message.getId();
    const isRefusal = id === lackOfGold || (id === notice && message.type === inMiddle);
    this.Answer(isRefusal ? undefined : id);
  }

  /** Marks requests as answered: those of the message's module, or all without an id. */
  Answer(id?: number): void {
    const now = touches.now();
    for (const one of this.list)
      if (one.answeredAt > now && (id === undefined || one.module === moduleOf(id))) one.answeredAt = now;
  }

  /** True while a request of the message's module waits for its answer. */
  IsOpen(id: number): boolean {
    const now = touches.now();
    return this.list.some(({ module, answeredAt }) => module === moduleOf(id) && answeredAt > now);
  }

  /** Called when a press has sent these requests. */
  Pressed(questions: readonly Question[]): void {
    for (const one of this.list) if (questions.includes(one)) one.window = uppermost();
  }

  /** True if the player has opened or closed a window since the press that this message answers. */
  IsBelated(id: number): boolean {
    const since = touches.now() - maxAnswerMs;
    const one = this.list.findLast(({ module }) => module === moduleOf(id));
    return one?.window !== undefined && one.answeredAt > since && one.window !== uppermost();
  }
}
