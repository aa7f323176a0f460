import { Profiler } from '#engine/tool/profiler';
import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { Mgr } from '#game/main/mgr';

const maxAnswerLength = 800;
const maxShownNames = 12;

function DescribeValue(value: unknown): string {
  if (typeof value === 'function') return `${value.name || 'function'}()`;
  if (typeof value !== 'object' || value === null) return JSON.stringify(value) ?? String(value);
  const names = [...Object.keys(value), ...Object.getOwnPropertyNames(Object.getPrototypeOf(value) ?? {})];
  const shownNames = names.filter((name) => name !== 'constructor').slice(0, maxShownNames);
  return `${value.constructor?.name ?? ''} { ${shownNames.join(', ')}${names.length > maxShownNames ? ' …' : ''} }`;
}

/** Returns the value at a path below `Mgr`, such as `player.mainPlayer`; undefined if there is none. */
function FindValue(path: string): unknown {
  let value: unknown = Mgr;
  for (const name of path.split('.').filter(Boolean)) {
    if (typeof value !== 'object' || value === null) return undefined;
    value = (value as Record<string, unknown>)[name];
  }
  return value;
}

function DescribePath(path = ''): string {
  const value = FindValue(path);
  return value === undefined ? `没有 ${path}` : DescribeValue(value);
}

/** Starts to measure the functions of an object. */
function MeasureObject(path = ''): string {
  const value = FindValue(path);
  if (!path || typeof value !== 'object' || value === null) return `没有 ${path}`;
  Profiler.ProfilerObject(path, value);
  return `正在测量 ${path}，用 costs 查看`;
}

const DescribeCosts = () =>
  Profiler.GetProfile()
    .slice(0, maxShownNames)
    .map(({ key, count, avg, max }) => `${key} ×${count}  ${avg.toFixed(2)} / ${max.toFixed(1)} ms`)
    .join('\n') || '还没有测量';

const ScreenNamesWith = (part = '') =>
  Object.keys(PanelClassDic).filter((name) => name.toLowerCase().includes(part.toLowerCase()));

function ShowScreen(name = ''): string {
  if (!PanelClassDic[name])
    return `没有界面 ${name}；相近的有 ${ScreenNamesWith(name).slice(0, maxShownNames).join(' ') || '无'}`;
  return Mgr.uiMgr.ShowPanelByType(name) ? `已打开 ${name}` : `打不开 ${name}`;
}

const commands: Readonly<Record<string, readonly [usage: string, Run: (...words: string[]) => string]>> = {
  see: ['see player.mainPlayer.name：查看数据', DescribePath],
  measure: ['measure sceneObj：测量函数用时', MeasureObject],
  costs: ['costs：平均与最长用时', DescribeCosts],
  find: ['find setting：查找界面', (part) => ScreenNamesWith(part).join(' ') || '无'],
  show: ['show SettingPanelExt：打开界面', ShowScreen],
  hide: [
    'hide SettingPanelExt：关闭界面',
    (name = '') => {
      Mgr.uiMgr.HidePanelByType(name);
      return `已关闭 ${name}`;
    },
  ],
};

const helpText = [...Object.values(commands).map(([usage]) => usage), '&mvzd 1 5：发送GM指令'].join('\n');

/** Runs a command of the debug window and returns its answer. Nothing that is typed is executed as code. */
export function RunDebugCommand(line: string): string {
  const [commandName, ...rest] = line.trim().split(/\s+/);
  if (commandName.startsWith('&')) {
    Mgr.gm.SendReqGmCommandMessage(line.trim());
    return `已发送 ${line.trim()}`;
  }
  const command = Object.hasOwn(commands, commandName) ? commands[commandName] : undefined;
  return command ? command[1](...rest).slice(0, maxAnswerLength) : helpText;
}
