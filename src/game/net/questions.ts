import { Long } from '#engine/net/long';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { Question } from '#engine/ui/base/uiHooks';
import { Mgr } from '#game/main/mgr';
import { touches } from '#platform/touch';
import type { Message } from './protocol';

/** In milliseconds: who has heard nothing by then isn't answered any more, or his line is opened anew. */
const patience = 4500;
/** Who is refused reads why in the middle of the screen, whatever he has asked for, or how much gold he lacks. */
const [notice, inMiddle, lackOfGold] = [103103, 1, 103135];
/** Who walks, or sets something, only tells it. */
const toldOnly = new Set([101, 113, 301]);

interface Asked extends Question {
  readonly message: Message;
  readonly module: number;
  /** When an answer can be there, as long as the line is as fast as it was. */
  readonly usual: number;
  /** What lay uppermost when he had pressed for it; undefined where no finger has asked. */
  window?: MUIPanel | null;
}

const textOf = (message: Message): string =>
  message.getId() + JSON.stringify(message, (_, value) => (value instanceof Long ? value.hexValue : value));
const moduleOf = (id: number): number => Math.floor(id / 1000);
/** What slips in at the edge meanwhile, or out again, is nowhere he has gone. */
const uppermost = (): MUIPanel | null => Mgr.uiMgr.Windows().find((window) => window !== Mgr.tips.cues.strip) ?? null;

/** What the server has been asked for, and whether it has answered: a feature's answers are its module's next messages. */
export class Questions {
  /** Those of the last seconds, the latest last. */
  list: readonly Asked[] = [];
  /** What the button that is pressed now has asked before. */
  before: readonly Question[] = [];

  /** He has only looked around since: the button asks for the same again, and that is on its way. */
  IsRepeated(message: Message): boolean {
    const now = touches.now();
    const IsOpen = (one: Asked) => one.answeredAt > now && this.before.includes(one);
    return this.list.some((one) => IsOpen(one) && textOf(one.message) === textOf(message));
  }

  Ask(message: Message): void {
    const now = touches.now();
    const module = moduleOf(message.getId());
    const usual = now + (Mgr.login.heartCostTime ?? 0);
    const answeredAt = toldOnly.has(module) ? usual : now + patience;
    this.list = [...this.list.filter((one) => one.answeredAt > now - patience), { message, module, usual, answeredAt }];
  }

  Hear(message: Message & { type?: number }): void {
    const id = message.getId();
    const isRefusal = id === lackOfGold || (id === notice && message.type === inMiddle);
    this.Answer(isRefusal ? undefined : id);
  }

  /** Without an id there is nothing to wait for any more. */
  Answer(id?: number): void {
    const now = touches.now();
    for (const one of this.list)
      if (one.answeredAt > now && (id === undefined || one.module === moduleOf(id))) one.answeredAt = now;
  }

  /** Whether that feature has yet to answer. */
  IsOpen(id: number): boolean {
    const now = touches.now();
    return this.list.some(({ module, answeredAt }) => module === moduleOf(id) && answeredAt > now);
  }

  /** A finger has asked. */
  Pressed(questions: readonly Question[]): void {
    for (const one of this.list) if (questions.includes(one)) one.window = uppermost();
  }

  /** Whoever has pressed for what is told now is somewhere else by this time. */
  IsBelated(id: number): boolean {
    const since = touches.now() - patience;
    const one = this.list.findLast(({ module }) => module === moduleOf(id));
    return one?.window !== undefined && one.answeredAt > since && one.window !== uppermost();
  }
}
