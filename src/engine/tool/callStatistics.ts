import { files } from '#platform/files';
import { log } from '#platform/log';
import { ToolBase } from './toolBase';

interface Entry {
  key: string;
  count: number;
  min: number;
  max: number;
  avg: number;
  totalTime: number;
  /** Every duration, in the order of the calls. */
  all: number[];
}

type SortKey = Exclude<keyof Entry, 'key' | 'all'>;
type Members = Record<string, any>;

const entries = new Map<string, Entry>();
/** Functions and objects that are being measured already. */
const measuredFunctions = new WeakSet<object>();
const measuredObjects = new WeakSet<object>();

const LastNamePart = (name: string) => name.slice(name.lastIndexOf('.') + 1);

/** Measures how often functions are called and how long they take. For developers, in the browser's console. */
export const CallStatistics = {
  SetProfile(name: string, cost: number): void {
    let entry = entries.get(name);
    if (!entry) {
      entry = { key: name, count: 0, min: cost, max: cost, avg: 0, totalTime: 0, all: [] };
      entries.set(name, entry);
    }
    entry.count++;
    entry.min = Math.min(entry.min, cost);
    entry.max = Math.max(entry.max, cost);
    entry.totalTime += cost;
    entry.avg = entry.totalTime / entry.count;
    entry.all.push(cost);
  },

  GetProfile: (sortKey: SortKey = 'totalTime'): Entry[] =>
    [...entries.values()].sort((a, b) => b[sortKey] - a[sortKey]),

  LogProfile(sortKey?: SortKey): void {
    for (const { key, count, min, max, avg, totalTime, all } of CallStatistics.GetProfile(sortKey))
      log(
        `Profiler Log-------------> ${key}      count: ${count}    min: ${min}    max: ${max}    avg: ${avg}     total: ${totalTime}       all: ${all}`,
      );
  },

  SaveProfile(sortKey?: SortKey): void {
    const file = 'profile.txt';
    log(`Profiler Save-------------> ${file}`);
    let text = '';
    for (const { key, count, min, max, avg, totalTime, all } of CallStatistics.GetProfile(sortKey))
      text += `${key}\tcount\t${count}\tmin\t${min} \t max\t${max}\tavg\t${avg}\ttotal\t${totalTime}\tall\t${all}\n`;
    files.write(file, text, undefined, ToolBase.LogError);
  },

  Test(fn: () => unknown, count = 1): void {
    const all: number[] = [];
    let min = Number.POSITIVE_INFINITY;
    let max = 0;
    const start = performance.now();
    let last = start;
    for (let i = 0; i < count; i++) {
      fn();
      const now = performance.now();
      all.push(now - last);
      min = Math.min(min, now - last);
      max = Math.max(max, now - last);
      last = now;
    }
    const total = last - start;
    const perSecond = total > 0 ? Math.trunc((count * 1000) / total) : '-';
    log(
      `Profiler Test -------------> ${ToolBase.GetStackTrace(false)}     total: ${total}     count: ${count}    min: ${min}    max: ${max}    avg: ${total / count}     ${perSecond}/s       all: ${all}`,
    );
  },

  /** Measures a member of `owner`, the last piece of `name`, from now on. */
  ProfilerFun(name: string, owner: object): void {
    const member = LastNamePart(name);
    const call = (owner as Members)[member];
    if (typeof call !== 'function' || measuredFunctions.has(call)) return;
    const Measure = <T>(run: () => T): T => {
      const start = performance.now();
      try {
        return run();
      } finally {
        CallStatistics.SetProfile(name, performance.now() - start);
      }
    };
    const wrapper = new Proxy(call, {
      apply: (target, receiver, parameters) => Measure(() => Reflect.apply(target, receiver, parameters)),
      construct: (target, parameters, type) => Measure(() => Reflect.construct(target, parameters, type)),
    });
    measuredFunctions.add(wrapper);
    // A member that cannot be replaced, such as a module's export, stays as it is.
    Reflect.set(owner, member, wrapper);
  },

  /** Measures all methods of an object, its class's included; with `recurse` those of its members as well. */
  ProfilerObject(name: string, object: object, recurse = false): void {
    if (measuredObjects.has(object)) return;
    measuredObjects.add(object);
    for (let level = object; level && level !== Object.prototype; level = Object.getPrototypeOf(level))
      for (const [member, { value }] of Object.entries(
        Object.getOwnPropertyDescriptors(level) as PropertyDescriptorMap,
      ))
        if (typeof value === 'function' && member !== 'constructor' && member !== 'superclass')
          CallStatistics.ProfilerFun(`${name}.${member}`, object);
        else if (recurse && value && typeof value === 'object')
          CallStatistics.ProfilerObject(`${name}.${member}`, value, true);
  },

  /** Measures the methods of a class, and its construction where `owner` lets its member be replaced. */
  ProfilerClass(name: string, owner: object): void {
    const type = (owner as Members)[LastNamePart(name)];
    if (typeof type !== 'function') return;
    CallStatistics.ProfilerFun(name, owner);
    CallStatistics.ProfilerObject(`${name}.prototype`, type.prototype);
  },
};
