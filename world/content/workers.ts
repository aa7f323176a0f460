import { type ChildProcess, fork } from 'node:child_process';
import { availableParallelism, constants, setPriority, totalmem } from 'node:os';
import { setImmediate } from 'node:timers/promises';
import { bundleProgram, workerEntry } from './bundleProgram.mjs';
import type { Files } from './files.ts';
import { sourceChangeCount } from './sources.ts';

/** A call of a function that makes files. The arguments are plain data, since they are sent to another process. */
export interface Call {
  modulePath: string;
  functionName: string;
  args: readonly unknown[];
  /** Takes many times as long as others, such as music. */
  isLong?: boolean;
  /** Priority: calls with a lower number are made first. */
  priority?: number;
}

/** The form of the functions that can be called. */
export type Maker = (...args: unknown[]) => Files | Promise<Files>;

interface Task {
  call: Call;
  resolve(files: Files): void;
  reject(error: Error): void;
}

interface Answer {
  files?: Files;
  error?: string;
}

const workers = new Set<ChildProcess>();
// A busy worker would notice only after its task, up to half a minute later, that this process has ended.
process.on('exit', () => {
  for (const worker of workers) worker.kill('SIGKILL');
});

let areWorkersLowPriority = false;

function lowerPriority({ pid }: ChildProcess): void {
  try {
    if (pid) setPriority(pid, constants.priority.PRIORITY_LOW);
  } catch {
    // The worker has just ended.
  }
}

/** Starts a worker. Workers are processes, since threads that draw would wait for each other at every stroke. */
function startWorker(program: string): ChildProcess {
  const worker = fork(program, {
    execArgv: [],
    stdio: ['ignore', 'inherit', 'inherit', 'ipc'],
    serialization: 'advanced',
    // Reads no system fonts, which takes 0.1 s: texts are drawn in the game's own. Its code may be newer than that of
    // this process.
    env: { ...process.env, CODE_READ_MS: undefined, DISABLE_SYSTEM_FONTS_LOAD: '1' },
  });
  workers.add(worker);
  worker.once('exit', () => workers.delete(worker));
  if (areWorkersLowPriority) lowerPriority(worker);
  return worker;
}

/** The bundled program of the workers; bundled again when the sources have changed. */
let program: { sourceChangeCount: number; path: Promise<string> } | undefined;

function currentProgram(): Promise<string> {
  if (program?.sourceChangeCount !== sourceChangeCount) {
    // The parent process may have bundled it already.
    const ready = sourceChangeCount ? undefined : process.env.WORLD_DRAWERS;
    program = { sourceChangeCount, path: ready ? Promise.resolve(ready) : bundleProgram(workerEntry) };
  }
  return program.path;
}

/** One worker per core, but at most one per GB of memory: each may need some 300 MB. */
export const workerCount = Math.max(1, Math.min(availableParallelism(), Math.floor(totalmem() / 2 ** 30)));
const idleWorkerEndsMs = 30_000;
/** Events after which a worker can't be used any more. */
const endEvents = ['exit', 'error'] as const;

/** Inserts a task behind those of the same or a higher priority. */
function insertByPriority(tasks: Task[], task: Task): void {
  const { priority = 0 } = task.call;
  tasks.splice(tasks.findLastIndex(({ call }) => (call.priority ?? 0) <= priority) + 1, 0, task);
}

/** Rates how well a call suits a worker by its last call: a similar one is faster, since parts of it are in memory. */
const similarity = (call: Call, last: Call | undefined): number =>
  last ? Number(last.modulePath === call.modulePath) + Number(last.args[0] === call.args[0]) : 0;

/** Returns the index of the best element, the first of equals. */
const indexOfBest = <T>(all: readonly T[], rate: (one: T) => number): number =>
  all.reduce((best, one, i) => (rate(one) > rate(all[best]) ? i : best), 0);

/**
 * How many of the next tasks are compared, to give a worker the one that is most like its last task and least like
 * those of other workers.
 */
const maxComparedTasks = 8;

/** A pool of worker processes. Urgent tasks, for which a client waits, come first; the others by priority. */
class Pool {
  private readonly urgentTasks: Task[] = [];
  private readonly plannedTasks: Task[] = [];
  private readonly idleWorkers: ChildProcess[] = [];
  private startedCount = 0;
  /** How many workers may make files that nobody has requested yet, and how many do. */
  private maxRunningPlanned = Number.POSITIVE_INFINITY;
  private runningPlannedCount = 0;
  /** The number of source changes when the worker started: it has read the sources of that time. */
  private readonly changesAtStart = new WeakMap<ChildProcess, number>();
  private readonly lastCalls = new Map<ChildProcess, Call>();
  private idleTimer: NodeJS.Timeout | undefined;

  constructor(public maxWorkers: number) {}

  async startAll(): Promise<void> {
    const starts: Promise<void>[] = [];
    while (this.startedCount < this.maxWorkers) starts.push(this.startNewWorker());
    await Promise.all(starts);
  }

  /** Sets the maximum number of workers, and starts new ones for waiting tasks. */
  setMaxWorkers(maxWorkers: number): void {
    this.maxWorkers = maxWorkers;
    for (
      let waiting = this.urgentTasks.length + this.plannedTasks.length;
      waiting && this.startedCount < maxWorkers;
      waiting--
    )
      this.startNewWorker();
  }

  /** Sets how many workers may make files that nobody has requested yet. */
  setMaxPlanned(maxRunning: number): void {
    this.maxRunningPlanned = maxRunning;
    for (const { call } of this.plannedTasks.slice(0, maxRunning)) this.findWorkerFor(call, false);
  }

  add(task: Task, isUrgent: boolean): void {
    insertByPriority(isUrgent ? this.urgentTasks : this.plannedTasks, task);
    this.findWorkerFor(task.call, isUrgent);
  }

  /** Finds a worker for a call: an idle one, best one whose last call was similar, or a new one. */
  private findWorkerFor(call: Call, isUrgent: boolean): void {
    if (!isUrgent && this.runningPlannedCount >= this.maxRunningPlanned) return;
    const [worker] = this.idleWorkers.splice(
      indexOfBest(this.idleWorkers, (one) => similarity(call, this.lastCalls.get(one))),
      1,
    );
    if (worker) this.sendNextTask(worker);
    else if (this.startedCount < (isUrgent ? this.maxWorkers : Math.min(this.maxWorkers, this.maxRunningPlanned)))
      this.startNewWorker();
  }

  makeTaskUrgent(call: Call): void {
    const at = this.plannedTasks.findIndex((task) => task.call === call);
    if (at < 0) return;
    insertByPriority(this.urgentTasks, this.plannedTasks.splice(at, 1)[0]);
    this.findWorkerFor(call, true);
  }

  /** Removes the worker's next task from the queue; none if it has to wait. */
  private takeTask(worker: ChildProcess): { task?: Task; isPlanned: boolean } {
    const isPlanned = !this.urgentTasks.length;
    if (isPlanned && this.runningPlannedCount >= this.maxRunningPlanned) return { isPlanned };
    const tasks = isPlanned ? this.plannedTasks : this.urgentTasks;
    const others = [...this.lastCalls].flatMap(([one, call]) =>
      one === worker || this.idleWorkers.includes(one) ? [] : [call],
    );
    const rateTask = ({ call }: Task) =>
      similarity(call, this.lastCalls.get(worker)) * 2 - Math.max(0, ...others.map((other) => similarity(call, other)));
    return { task: tasks.splice(indexOfBest(tasks.slice(0, maxComparedTasks), rateTask), 1)[0], isPlanned };
  }

  private async startNewWorker(): Promise<void> {
    this.startedCount++;
    const changesAtStart = sourceChangeCount;
    try {
      const worker = startWorker(await currentProgram());
      this.changesAtStart.set(worker, changesAtStart);
      worker.once('exit', () => this.removeEnded(worker));
      this.sendNextTask(worker);
    } catch (error) {
      this.startedCount--;
      for (const task of [...this.urgentTasks.splice(0), ...this.plannedTasks.splice(0)]) task.reject(error as Error);
    }
  }

  /** Called when a worker ends. An idle one must get no more tasks. */
  private removeEnded(worker: ChildProcess): void {
    this.lastCalls.delete(worker);
    const at = this.idleWorkers.indexOf(worker);
    if (at < 0) return;
    this.idleWorkers.splice(at, 1);
    this.startedCount--;
  }

  private endWorker(worker: ChildProcess): void {
    this.startedCount--;
    worker.kill();
  }

  private sendNextTask(worker: ChildProcess): void {
    // A worker with outdated sources is replaced.
    if (this.changesAtStart.get(worker) !== sourceChangeCount) {
      this.endWorker(worker);
      if (this.urgentTasks.length + this.plannedTasks.length) this.startNewWorker();
      return;
    }
    const { task, isPlanned } = this.takeTask(worker);
    if (!task) {
      this.setIdle(worker);
      return;
    }
    worker.ref();
    worker.channel?.ref();
    if (isPlanned) this.runningPlannedCount++;
    const stopWaiting = () => {
      for (const end of endEvents) worker.off(end, onWorkerEnd);
      if (isPlanned) this.runningPlannedCount--;
    };
    const onAnswer = (answer: unknown) => {
      stopWaiting();
      const { files, error } = answer as Answer;
      if (files) task.resolve(files);
      else task.reject(new Error(error));
      this.sendNextTask(worker);
    };
    const onWorkerEnd = () => {
      stopWaiting();
      worker.off('message', onAnswer);
      this.startedCount--;
      task.reject(new Error(`${task.call.functionName} of ${task.call.modulePath} has ended its worker`));
      if (this.urgentTasks.length + this.plannedTasks.length) this.startNewWorker();
    };
    worker.once('message', onAnswer);
    for (const end of endEvents) worker.once(end, onWorkerEnd);
    this.lastCalls.set(worker, task.call);
    worker.send(task.call);
  }

  private setIdle(worker: ChildProcess): void {
    this.idleWorkers.push(worker);
    worker.unref();
    worker.channel?.unref();
    clearTimeout(this.idleTimer);
    this.idleTimer = setTimeout(
      () => this.idleWorkers.splice(0).forEach((each) => this.endWorker(each)),
      idleWorkerEndsMs,
    ).unref();
  }
}

const pool = new Pool(workerCount);
/** Music and other long calls have workers of their own, so that pictures don't wait for them. */
const longCallWorkerCount = Math.ceil(workerCount / 4);
const longCallPool = new Pool(longCallWorkerCount);
const poolOf = ({ isLong }: Call) => (isLong ? longCallPool : pool);

/** The maximum number of workers while a client runs on this machine, which needs processors, too. */
export const workerCountBesideGame = Math.ceil(workerCount * 0.6);

/**
 * Limits the workers, since a client may run on this machine from now on. If many files are missing, the workers start
 * at once; with fewer than four, long calls wait until the first pictures are made.
 */
export async function startBesideGame(isBusy: boolean): Promise<void> {
  pool.maxWorkers = workerCountBesideGame;
  if (!isBusy) return;
  await pool.startAll();
  if (workerCount < 4) longCallPool.setMaxWorkers(0);
}

/** Gives the workers a low priority, since a client is starting on the same machine. */
export function lowerWorkerPriority(): void {
  areWorkersLowPriority = true;
  for (const worker of workers) lowerPriority(worker);
}

/** Allows long calls again, once the first pictures are made. */
export const allowLongCalls = (): void => longCallPool.setMaxWorkers(longCallWorkerCount);

/** Calls that run in this process, which has loaded their modules anyway; a worker would load them first. */
const modulesOfThisProcess: Readonly<Record<string, () => Promise<unknown>>> = {
  'tables/build.ts': () => import('../tables/build.ts'),
};

/** Runs a call in a worker and returns the files. */
export async function runCall(call: Call, isUrgent = true): Promise<Files> {
  const { modulePath, functionName, args } = call;
  // After a change this process may have an old version of the module loaded.
  if (modulesOfThisProcess[modulePath] && !sourceChangeCount) {
    // This call blocks the process, so the calls after it are sent to the workers first.
    await setImmediate();
    return ((await modulesOfThisProcess[modulePath]()) as Record<string, Maker>)[functionName](...args);
  }
  return new Promise((resolve, reject) => poolOf(call).add({ call, resolve, reject }, isUrgent));
}

/** Sets how many workers may make files that nobody has requested yet. */
export const setMaxPlannedWorkers = (maxRunning: number): void => pool.setMaxPlanned(maxRunning);

/** Makes a waiting call urgent, since a client now waits for its files. */
export const makeUrgent = (call: Call): void => poolOf(call).makeTaskUrgent(call);
