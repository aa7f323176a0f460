import { type ChildProcess, fork } from 'node:child_process';
import { availableParallelism, constants, setPriority, totalmem } from 'node:os';
import type { Files } from './files.ts';
import { drawers, inOnePiece } from './onePiece.mjs';
import { changes } from './sources.ts';

/** A call of a function that makes files. The arguments are plain data, since they are sent to another process. */
export interface Call {
  from: string;
  make: string;
  args: readonly unknown[];
  /** Takes many times as long as others, such as music. */
  isLong?: boolean;
  /** Priority: calls with a lower number are made first. */
  turn?: number;
}

/** The form of the functions that can be called. */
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
// A busy worker would notice only after its task, up to half a minute later, that this process has ended.
process.on('exit', () => {
  for (const worker of hired) worker.kill('SIGKILL');
});

let isGameFirst = false;

function putLast({ pid }: ChildProcess): void {
  try {
    if (pid) setPriority(pid, constants.priority.PRIORITY_LOW);
  } catch {
    // The worker has just ended.
  }
}

/** Starts a worker. Workers are processes, since threads that draw would wait for each other at every stroke. */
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

/** The bundled program of the workers; bundled again when the sources have changed. */
let program: { changes: number; path: Promise<string> } | undefined;

function programNow(): Promise<string> {
  if (program?.changes !== changes) {
    // The parent process may have bundled it already.
    const ready = program ? undefined : process.env.WORLD_DRAWERS;
    program = { changes, path: ready ? Promise.resolve(ready) : inOnePiece(drawers) };
  }
  return program.path;
}

/** One worker per core, but each may need some 300 MB of memory. */
export const hands = Math.max(1, Math.min(availableParallelism(), Math.floor(totalmem() / 2 ** 30)));
const patience = 30_000;
/** Events after which a worker can't be used any more. */
const ends = ['exit', 'error'] as const;

/** Inserts a task behind those of the same or a higher priority. */
function queue(tasks: Task[], task: Task): void {
  const { turn = 0 } = task.call;
  tasks.splice(tasks.findLastIndex(({ call }) => (call.turn ?? 0) <= turn) + 1, 0, task);
}

/** Rates how well a call suits a worker by its last call: a similar one is faster, since parts of it are in memory. */
const kinship = (call: Call, last: Call | undefined): number =>
  last ? Number(last.from === call.from) + Number(last.args[0] === call.args[0]) : 0;

/** Returns the index of the best element, the first of equals. */
const bestOf = <T>(all: readonly T[], worth: (one: T) => number): number =>
  all.reduce((best, one, i) => (worth(one) > worth(all[best]) ? i : best), 0);

/**
 * A worker chooses among so many next tasks the one that is most like its last and least like those of other workers.
 */
const choice = 8;

/** A pool of worker processes. Urgent tasks, for which a client waits, come first; the others by priority. */
class Pool {
  private readonly urgent: Task[] = [];
  private readonly early: Task[] = [];
  private readonly idle: ChildProcess[] = [];
  private started = 0;
  /** How many workers may make files that nobody has requested yet, and how many do. */
  private mostAhead = Number.POSITIVE_INFINITY;
  private atWorkAhead = 0;
  /** The number of source changes when the worker started: it has read the sources of that time. */
  private readonly born = new WeakMap<ChildProcess, number>();
  private readonly last = new Map<ChildProcess, Call>();
  private rest: NodeJS.Timeout | undefined;

  constructor(public most: number) {}

  gather(): void {
    while (this.started < this.most) this.start();
  }

  /** Sets the maximum number of workers, and starts new ones for waiting tasks. */
  allow(most: number): void {
    this.most = most;
    for (let waiting = this.urgent.length + this.early.length; waiting && this.started < most; waiting--) this.start();
  }

  /** Sets how many workers may make files that nobody has requested yet. */
  lookAhead(most: number): void {
    this.mostAhead = most;
    for (const { call } of this.early.slice(0, most)) this.callFor(call, false);
  }

  add(task: Task, isUrgent: boolean): void {
    queue(isUrgent ? this.urgent : this.early, task);
    this.callFor(task.call, isUrgent);
  }

  /** Finds a worker for a call: an idle one, best one whose last call was similar, or a new one. */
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

  /** Removes the worker's next task from the queue; none if it has to wait. */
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

  /** Called when a worker ends. An idle one must get no more tasks. */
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
    // A worker with outdated sources is replaced.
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
/** Music and other long calls have workers of their own, so that pictures don't wait for them. */
const handsAside = Math.ceil(hands / 4);
const aside = new Pool(handsAside);
const poolOf = ({ isLong }: Call) => (isLong ? aside : pool);

/** The maximum number of workers while somebody plays, since the game needs the machine, too. */
export const handsBeside = Math.ceil(hands * 0.6);

/**
 * Limits the workers, since somebody may play from now on. If many files are missing, the workers start at once; with
 * fewer than four, long calls wait until the first pictures are made.
 */
export function workBeside(isBusy: boolean): void {
  pool.most = handsBeside;
  if (!isBusy) return;
  pool.gather();
  if (hands < 4) aside.allow(0);
}

/** Gives the workers a low priority, since a client is starting on the same machine. */
export function yieldToGame(): void {
  isGameFirst = true;
  for (const worker of hired) putLast(worker);
}

/** Allows long calls again, once the first pictures are made. */
export const workAside = (): void => aside.allow(handsAside);

/** Calls that run in this process, which has loaded their modules anyway; a worker would load them first. */
const known: Readonly<Record<string, () => Promise<unknown>>> = {
  'tables/build.ts': () => import('../tables/build.ts'),
};

/** Runs a call in a worker and returns the files. */
export async function run(call: Call, isUrgent = true): Promise<Files> {
  const { from, make, args } = call;
  // After a change this process may have an old version of the module loaded.
  if (known[from] && !changes) return ((await known[from]()) as Record<string, Maker>)[make](...args);
  return new Promise((done, failed) => poolOf(call).add({ call, done, failed }, isUrgent));
}

/** Sets how many workers may make files that nobody has requested yet. */
export const lookAhead = (most: number): void => pool.lookAhead(most);

/** Makes a waiting call urgent, since a client now waits for its files. */
export const hurry = (call: Call): void => poolOf(call).hurry(call);
