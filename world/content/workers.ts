import { type ChildProcess, fork } from 'node:child_process';
import { availableParallelism, constants, setPriority, totalmem } from 'node:os';
import type { Files } from './files.ts';
import { drawers, inOnePiece } from './onePiece.mjs';
import { changes } from './sources.ts';

/** A function of a module, counted from the world's folder, that makes files; what it is given is plain data. */
export interface Call {
  from: string;
  make: string;
  args: readonly unknown[];
  /** Takes many times as long as others. */
  isLong?: boolean;
  /** What has a lower one comes sooner, however late it was asked for. */
  turn?: number;
}

/** What a module gives to be called so. */
export type Maker = (...args: unknown[]) => Files | Promise<Files>;

interface Task {
  call: Call;
  done(files: Files): void;
  failed(error: Error): void;
}

interface Answer {
  files?: Files;
  error?: string;
}

const hired = new Set<ChildProcess>();
// Whoever is at a piece of music would only hear of the end half a minute later.
process.on('exit', () => {
  for (const worker of hired) worker.kill('SIGKILL');
});

let isGameFirst = false;

function putLast({ pid }: ChildProcess): void {
  try {
    if (pid) setPriority(pid, constants.priority.PRIORITY_LOW);
  } catch {
    // He has just ended.
  }
}

/** Threads would wait for each other at every stroke: those who draw are processes. */
function hire(program: string): ChildProcess {
  const worker = fork(program, {
    execArgv: [],
    stdio: ['ignore', 'inherit', 'inherit', 'ipc'],
    serialization: 'advanced',
  });
  hired.add(worker);
  worker.once('exit', () => hired.delete(worker));
  if (isGameFirst) putLast(worker);
  return worker;
}

/** What they run; made anew once the sources have changed. */
let program: { changes: number; path: Promise<string> } | undefined;

function programNow(): Promise<string> {
  if (program?.changes !== changes) {
    // Whoever has started us may have made it just before.
    const ready = program ? undefined : process.env.WORLD_DRAWERS;
    program = { changes, path: ready ? Promise.resolve(ready) : inOnePiece(drawers) };
  }
  return program.path;
}

/** Each may come to need some 300 MB, and others want to live too. */
export const hands = Math.max(1, Math.min(availableParallelism(), Math.floor(totalmem() / 2 ** 30)));
const patience = 30_000;
/** It is gone, or can't be spoken to. */
const ends = ['exit', 'error'] as const;

/** Puts it behind those whose turn comes no later. */
function queue(tasks: Task[], task: Task): void {
  const { turn = 0 } = task.call;
  tasks.splice(tasks.findLastIndex(({ call }) => (call.turn ?? 0) <= turn) + 1, 0, task);
}

/** Who has just drawn something like it is faster: the trees of the land are there, and the cloth is cut. */
const kinship = (call: Call, last: Call | undefined): number =>
  last ? Number(last.from === call.from) + Number(last.args[0] === call.args[0]) : 0;

/** Where the best one stands, the first of equals. */
const bestOf = <T>(all: readonly T[], worth: (one: T) => number): number =>
  all.reduce((best, one, i) => (worth(one) > worth(all[best]) ? i : best), 0);

/** Each takes one of so many next ones: what goes well with his last, rather than what another is at. */
const choice = 8;

/** Workers that make one thing after the other: first what somebody waits for, the ground before the birds above it. */
class Pool {
  private readonly urgent: Task[] = [];
  private readonly early: Task[] = [];
  private readonly idle: ChildProcess[] = [];
  private started = 0;
  /** So many may make what nobody waits for yet, and so many do. */
  private mostAhead = Number.POSITIVE_INFINITY;
  private atWorkAhead = 0;
  /** The changes that there had been when a worker began to read the sources. */
  private readonly born = new WeakMap<ChildProcess, number>();
  private readonly last = new Map<ChildProcess, Call>();
  private rest: NodeJS.Timeout | undefined;

  constructor(public most: number) {}

  gather(): void {
    while (this.started < this.most) this.start();
  }

  /** From now on so many may work. */
  allow(most: number): void {
    this.most = most;
    for (let waiting = this.urgent.length + this.early.length; waiting && this.started < most; waiting--) this.start();
  }

  /** From now on so many may make what nobody waits for yet. */
  lookAhead(most: number): void {
    this.mostAhead = most;
    for (const { call } of this.early.slice(0, most)) this.callFor(call, false);
  }

  add(task: Task, isUrgent: boolean): void {
    queue(isUrgent ? this.urgent : this.early, task);
    this.callFor(task.call, isUrgent);
  }

  /** Has somebody come who is free, best who has just made something like it. */
  private callFor(call: Call, isUrgent: boolean): void {
    if (!isUrgent && this.atWorkAhead >= this.mostAhead) return;
    const [worker] = this.idle.splice(
      bestOf(this.idle, (one) => kinship(call, this.last.get(one))),
      1,
    );
    if (worker) this.next(worker);
    else if (this.started < (isUrgent ? this.most : Math.min(this.most, this.mostAhead))) this.start();
  }

  hurry(call: Call): void {
    const at = this.early.findIndex((task) => task.call === call);
    if (at < 0) return;
    queue(this.urgent, this.early.splice(at, 1)[0]);
    this.callFor(call, true);
  }

  /** What he makes next. */
  private take(worker: ChildProcess): { task?: Task; isAhead: boolean } {
    const isAhead = !this.urgent.length;
    if (isAhead && this.atWorkAhead >= this.mostAhead) return { isAhead };
    const tasks = isAhead ? this.early : this.urgent;
    const others = [...this.last].flatMap(([one, call]) => (one === worker || this.idle.includes(one) ? [] : [call]));
    const worth = ({ call }: Task) =>
      kinship(call, this.last.get(worker)) * 2 - Math.max(0, ...others.map((other) => kinship(call, other)));
    return { task: tasks.splice(bestOf(tasks.slice(0, choice), worth), 1)[0], isAhead };
  }

  private async start(): Promise<void> {
    this.started++;
    const born = changes;
    try {
      const worker = hire(await programNow());
      this.born.set(worker, born);
      worker.once('exit', () => this.forget(worker));
      this.next(worker);
    } catch (error) {
      this.started--;
      for (const task of [...this.urgent.splice(0), ...this.early.splice(0)]) task.failed(error as Error);
    }
  }

  /** Who ends while nothing is asked of him must be asked for nothing more. */
  private forget(worker: ChildProcess): void {
    this.last.delete(worker);
    const at = this.idle.indexOf(worker);
    if (at < 0) return;
    this.idle.splice(at, 1);
    this.started--;
  }

  private dismiss(worker: ChildProcess): void {
    this.started--;
    worker.kill();
  }

  private next(worker: ChildProcess): void {
    // Who has read an old source must not make anything in the new one's name.
    if (this.born.get(worker) !== changes) {
      this.dismiss(worker);
      if (this.urgent.length + this.early.length) this.start();
      return;
    }
    const { task, isAhead } = this.take(worker);
    if (!task) {
      this.pause(worker);
      return;
    }
    worker.ref();
    worker.channel?.ref();
    if (isAhead) this.atWorkAhead++;
    const finish = () => {
      for (const end of ends) worker.off(end, broken);
      if (isAhead) this.atWorkAhead--;
    };
    const answered = (answer: unknown) => {
      finish();
      const { files, error } = answer as Answer;
      if (files) task.done(files);
      else task.failed(new Error(error));
      this.next(worker);
    };
    const broken = () => {
      finish();
      worker.off('message', answered);
      this.started--;
      task.failed(new Error(`${task.call.make} of ${task.call.from} has ended its worker`));
      if (this.urgent.length + this.early.length) this.start();
    };
    worker.once('message', answered);
    for (const end of ends) worker.once(end, broken);
    this.last.set(worker, task.call);
    worker.send(task.call);
  }

  private pause(worker: ChildProcess): void {
    this.idle.push(worker);
    worker.unref();
    worker.channel?.unref();
    clearTimeout(this.rest);
    this.rest = setTimeout(() => this.idle.splice(0).forEach((each) => this.dismiss(each)), patience).unref();
  }
}

const pool = new Pool(hands);
/** Whoever waits for a picture doesn't wait for a piece of music first. */
const handsAside = Math.ceil(hands / 4);
const aside = new Pool(handsAside);
const poolOf = ({ isLong }: Call) => (isLong ? aside : pool);

/** Who plays needs the machine as well, and more of them would rather wait for each other than be faster. */
export const handsBeside = Math.ceil(hands * 0.6);

/**
 * From now on somebody may be playing. If much is about to be asked of them, they get ready; and where there are few,
 * music and giants wait, for they would take half of the machine from the first pictures.
 */
export function workBeside(isBusy: boolean): void {
  pool.most = handsBeside;
  if (!isBusy) return;
  pool.gather();
  if (hands < 4) aside.allow(0);
}

/** A client starts: he has the machine, and they what he leaves of it, which is enough to be there before him. */
export function yieldToGame(): void {
  isGameFirst = true;
  for (const worker of hired) putLast(worker);
}

/** The first pictures are there. */
export const workAside = (): void => aside.allow(handsAside);

/** What whoever asks has read himself, or soon will: he is faster than a worker who would begin with that. */
const known: Readonly<Record<string, () => Promise<unknown>>> = {
  'tables/build.ts': () => import('../tables/build.ts'),
};

/** Has a call answered by one of as many workers as there are cores, or room. */
export async function run(call: Call, isUrgent = true): Promise<Files> {
  const { from, make, args } = call;
  // He may have read it before it was changed.
  if (known[from] && !changes) return ((await known[from]()) as Record<string, Maker>)[make](...args);
  return new Promise((done, failed) => poolOf(call).add({ call, done, failed }, isUrgent));
}

/** From now on so many may make what nobody waits for yet; somebody plays meanwhile. */
export const lookAhead = (most: number): void => pool.lookAhead(most);

/** Somebody now waits for what was to be made beforehand. */
export const hurry = (call: Call): void => poolOf(call).hurry(call);
