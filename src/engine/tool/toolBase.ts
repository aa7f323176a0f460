import { crashReporter, log, printError } from '#platform/log';
import type { Point } from '#platform/point';
import { steadyTime } from '#platform/steadyTime';
import { winSize } from '#platform/winSize';

/** The text of any value, even of one whose conversion throws. */
function TextOf(value: unknown): string {
  try {
    return String(value);
  } catch {
    return Object.prototype.toString.call(value);
  }
}

const LogText = (value: unknown) => (value == null ? 'null!!!!!!!' : value === '' ? 'empty!!!!!!' : TextOf(value));

/** One text for a caught error, each further line marked as part of it. */
export function ErrorText(title: string, error: unknown): string {
  const { message, stack } = (error ?? {}) as Partial<Error>;
  const text = `${title}\t\t${TextOf(message ?? error)}\n${TextOf(stack ?? '').trimEnd()}`;
  return `${text.replaceAll('\n', '\nERROR : ')}\n`;
}

/** Logs a value with all its members. `ancestors` are the objects around it, which aren't logged again. */
function Dump(value: unknown, ancestors: readonly unknown[]): void {
  if (typeof value !== 'object' || value === null) {
    log(LogText(value));
    return;
  }
  log('obj_______');
  const path = [...ancestors, value];
  for (const [key, member] of Object.entries(value)) {
    log(`${key}:`);
    if (!path.includes(member)) Dump(member, path);
  }
  log('obj_______end');
}

const maxCallers = 11;

/** Helpers for logging, time, random numbers, paths and simple geometry. */
export const ToolBase = {
  sResPathRoot: undefined as string | undefined,

  Log(value: unknown): void {
    Dump(value, []);
  },

  LogError(value: unknown): void {
    const message = LogText(value);
    const stack = ToolBase.GetStacktraceText(-1);
    crashReporter()?.(message, stack);
    printError(`[[ERROR]] ${message}\n${stack}`);
  },

  Assert(condition: unknown, text: string): void {
    if (!condition) ToolBase.LogError(text);
  },

  /** The call stack from the calling function on, or with -1 from the caller of that. */
  GetStacktraceText(level: 0 | -1 = 0): string {
    const frames = (new Error().stack ?? '').split('\n').filter((line) => line && !/^Error(:|$)/.test(line));
    return frames.slice(1 - level).join('\n');
  },

  /** The names of the calling functions, the outermost first. */
  GetStackTrace(isLogged = true): string {
    const limit = Error.stackTraceLimit;
    Error.stackTraceLimit = maxCallers + 2;
    const frames = ToolBase.GetStacktraceText(-1).split('\n');
    Error.stackTraceLimit = limit;
    const names = frames.map((frame) => /at (?:async |new )*(?:[^\s(]*\.)?([^\s(]+) .*\(/.exec(frame)?.[1] ?? '');
    const text = `GetStackTrace:${names.reverse().join('.')}`;
    if (isLogged) log(text);
    return text;
  },

  GetTimer: (): number => Math.floor(steadyTime()),

  GetTimerS: (): number => Math.floor(ToolBase.GetTimer() / 1000),

  GetWinWidth: (): number => winSize.width,
  GetWinHeight: (): number => winSize.height,

  /** A random integer from `first` on. `second` itself is never returned; it may be the smaller one. */
  RamdonRangeInt(first: number, second: number): number {
    const start = Math.trunc(first);
    return start + Math.trunc(Math.random() * (Math.trunc(second) - start));
  },

  RamdonRangeFloat: (first: number, second: number): number => first + Math.random() * (second - first),

  Distance: (p1: Point, p2: Point): number => ToolBase.Distance2(p1.x, p1.y, p2.x, p2.y),
  Distance2: (x1: number, y1: number, x2: number, y2: number): number => Math.sqrt((x2 - x1) ** 2 + (y2 - y1) ** 2),

  GetResURLRoot(): string {
    ToolBase.sResPathRoot ??= 'res';
    return ToolBase.sResPathRoot;
  },

  GetResURL: (path: string): string => `${ToolBase.GetResURLRoot()}/${path}`,

  IsEqualPoint: (p1: Point, p2: Point): boolean => p1.x === p2.x && p1.y === p2.y,

  IsContainsPoint: (rect: Point & { width: number; height: number }, pt: Point): boolean =>
    pt.x >= rect.x && pt.x <= rect.x + rect.width && pt.y >= rect.y && pt.y <= rect.y + rect.height,

  CreateTwoArray: <T>(i: number, j: number, v: T): T[][] => Array.from({ length: i }, () => new Array<T>(j).fill(v)),
};
