/*
 * RecordUpdate takes the time of each phase, and the end of drawing closes the frame. If the frame
 * was slow, its times become a record together with the messages, fight steps and timers gathered
 * meanwhile; then all of these start anew. GetLogStr turns the kept records into text or log
 * lines. All state belongs to the module, so every caller shares it.
 */
import type { Timer } from '#engine/utils/timerUtil';
import { log, logError } from '#platform/log';
import { CallStatistics } from './callStatistics';
import { ToolBase } from './toolBase';

/**
 * Times are in whole milliseconds. `update` spans `action`, `frame`, `net` and `initImg`; `all` is
 * `update`, `visit` and `draw` together, apart from rounding.
 */
interface SlowFrame {
  time: number;
  all: number;
  net: number;
  frame: number;
  update: number;
  visit: number;
  draw: number;
  initImg: number;
  action: number;
  timeout: number;
  netList: [id: number, time: number][];
  fight: [name: string, time: number][];
  /** Texts, since a timer would keep its screen alive for as long as the record. */
  timeBuffer: string[];
}

/**
 * Compared before rounding, so a frame of 17.3 ms is recorded, with 17 as its `all`.
 */
const minSlowFrameMs = 17;
/** Slow frames are frequent enough to fill the memory within hours. */
const maxSlowFrames = 200;

/** When the current frame has reached `BEFORE_UPDATE`, `AFTER_UPDATE` and so on; 0 if it hasn't yet. */
const phaseTimes = new Float64Array(9);
/**
 * Not cleared with the frame, so a section may span several. LogFight uses the same names, so a
 * fight step can't run alongside a section of its name.
 */
const sectionStarts = new Map<string, number>();
let slowFrames: SlowFrame[] = [];
let messages: SlowFrame['netList'] = [];
let fightSections: SlowFrame['fight'] = [];
let slowTimers: [timer: Timer, time: number][] = [];
let allTimersMs = 0;
/**
 * The one start time for messages and timers alike. They must not nest, since an inner start would
 * overwrite the outer one.
 */
let subTimeStart = 0;

const Now = () => performance.now();

function DescribeTimer([timer, cost]: [Timer, number]): string {
  // If the callback carries an `original`, that function's name and source are shown instead.
  const callback = (timer.callback as { original?: () => void }).original ?? timer.callback;
  return `${callback.name || 'timer'}  ${cost}   \n${String(callback)}`;
}

/** Measures named sections and the phases of each frame, and records what has run in slow frames. */
export const Profiler = {
  ...CallStatistics,

  BEFORE_UPDATE: 1,
  AFTER_UPDATE: 2,
  BEFORE_NET: 3,
  AFTER_NET: 4,
  BEFORE_ONFRAME: 5,
  AFTER_ONFRAME: 6,
  AFTER_VISIT: 7,
  AFTER_DRAW: 8,

  Start(name: string): void {
    if (sectionStarts.has(name)) logError(`Profiler Start -------------> ${name} is already Running. `);
    else sectionStarts.set(name, Now());
  },

  // Ends a section and returns its rounded time. 0 means either that it took less than half a
  // millisecond or that it was never started, which is also logged as an error.
  Stop(name: string, limit = 0, isLog = true): number {
    const start = sectionStarts.get(name);
    if (start === undefined) {
      logError(`Profiler End -------------> ${name} does not exist. `);
      return 0;
    }
    sectionStarts.delete(name);
    const cost = Math.round(Now() - start);
    if (cost > limit && isLog) log(`Profiler End -------------> ${name} cost: ${cost}`);
    return cost;
  },

  RecordUpdate(phase: number): void {
    // Messages may come in several batches a frame. The first start is kept while AFTER_NET is
    // overwritten, so `net` reaches from the first batch to the last, with whatever ran between
    // them.
    if (phase === Profiler.BEFORE_NET && phaseTimes[phase] !== 0) return;
    phaseTimes[phase] = Now();
    if (phase === Profiler.AFTER_DRAW) Profiler._CloseFrame();
  },

  _CloseFrame(): void {
    const all = phaseTimes[Profiler.AFTER_DRAW] - phaseTimes[Profiler.BEFORE_UPDATE];
    // Without a start, as when recording begins in the middle of a frame, `all` would count from
    // time 0.
    if (phaseTimes[Profiler.BEFORE_UPDATE] !== 0 && all > minSlowFrameMs) {
      if (slowFrames.length >= maxSlowFrames) slowFrames.shift();
      slowFrames.push(Profiler._CreateRecord(Math.round(all)));
    }
    phaseTimes.fill(0);
    allTimersMs = 0;
    // A new array instead of an emptied one, because the record just made may hold the old one.
    // The same goes for the fight steps.
    if (messages.length) messages = [];
    if (fightSections.length) fightSections = [];
    if (slowTimers.length) slowTimers = [];
  },

  _CreateRecord(all: number): SlowFrame {
    // Two phases that weren't reached are both 0, so a frame without messages has a `net` of 0.
    const PhaseMs = (from: number, to: number) => Math.round(phaseTimes[to] - phaseTimes[from]);
    const net = PhaseMs(Profiler.BEFORE_NET, Profiler.AFTER_NET);
    return {
      time: ToolBase.GetTimer(),
      all,
      net,
      frame: PhaseMs(Profiler.BEFORE_ONFRAME, Profiler.AFTER_ONFRAME),
      update: PhaseMs(Profiler.BEFORE_UPDATE, Profiler.AFTER_UPDATE),
      visit: PhaseMs(Profiler.AFTER_UPDATE, Profiler.AFTER_VISIT),
      draw: PhaseMs(Profiler.AFTER_VISIT, Profiler.AFTER_DRAW),
      initImg: PhaseMs(Profiler.AFTER_ONFRAME, Profiler.AFTER_UPDATE) - net,
      action: PhaseMs(Profiler.BEFORE_UPDATE, Profiler.BEFORE_ONFRAME),
      timeout: Math.round(allTimersMs),
      netList: messages,
      fight: fightSections,
      timeBuffer: slowTimers.map(DescribeTimer),
    };
  },

  SubTime(isEnd?: boolean): number {
    if (isEnd) return Now() - subTimeStart;
    subTimeStart = Now();
    return 0;
  },

  LogMessage(msgId: number, isEnd?: boolean): void {
    if (isEnd) messages.push([msgId, Math.round(Profiler.SubTime(true))]);
    else Profiler.SubTime();
  },

  LogFight(name: string, isEnd?: boolean): void {
    if (!isEnd) {
      Profiler.Start(name);
      return;
    }
    const cost = Profiler.Stop(name, 2, false);
    // The cost is rounded already, so a step counts from 1.5 ms on.
    if (cost > 1) fightSections.push([name, cost]);
  },

  LogTimeout(timer?: Timer, isEnd?: boolean): void {
    if (!timer || !isEnd) {
      Profiler.SubTime();
      return;
    }
    const cost = Profiler.SubTime(true);
    // Compared before rounding: 2.4 ms is listed as 2. Quicker timers aren't listed but still add
    // to the frame's sum.
    if (cost > 2) slowTimers.push([timer, Math.round(cost)]);
    allTimersMs += cost;
  },

  GetLogStr(isReset?: boolean, isLog?: boolean): string {
    let text = '';
    const AddLine = (line: string) => {
      text += Profiler.AddNewLine(line, isLog);
    };
    // Writes a last line even if nothing is left for it, so a record without fight steps ends with
    // an empty line.
    const AddTenPerLine = (entries: [unknown, number][], head = '') => {
      let line = head;
      entries.forEach(([name, time], i) => {
        line += `  ${name},${time}`;
        if (i % 10 === 9) {
          AddLine(line);
          line = '';
        }
      });
      AddLine(line);
    };
    for (const record of slowFrames) {
      const { time, all, action, frame, timeout, net, initImg, visit, draw } = record;
      AddLine(
        `${time}    all: ${all}    action: ${action}    frame: ${frame}    timeout: ${timeout}    net: ${net}    initImg: ${initImg}    visit: ${visit}    draw: ${draw}`,
      );
      if (net > 15) AddTenPerLine(record.netList, `     count: ${record.netList.length}`);
      AddTenPerLine(record.fight);
      if (timeout > 5) record.timeBuffer.forEach(AddLine);
    }
    if (isReset) slowFrames = [];
    return text;
  },

  AddNewLine(text: string, isLog?: boolean): string {
    if (!isLog) return `${text}\n`;
    // The line goes to the log and adds nothing to the text, so GetLogStr returns an empty string
    // when it logs.
    log(text);
    return '';
  },
};
