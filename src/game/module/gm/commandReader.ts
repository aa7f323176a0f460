import { Profiler } from '#engine/tool/profiler';
import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { Mgr } from '#game/main/mgr';

const longest = 800;
const many = 12;

function Describe(value: unknown): string {
  if (typeof value === 'function') return `${value.name || 'function'}()`;
  if (typeof value !== 'object' || value === null) return JSON.stringify(value) ?? String(value);
  const names = [...Object.keys(value), ...Object.getOwnPropertyNames(Object.getPrototypeOf(value) ?? {})];
  const shown = names.filter((name) => name !== 'constructor').slice(0, many);
  return `${value.constructor?.name ?? ''} { ${shown.join(', ')}${names.length > many ? ' …' : ''} }`;
}

/** Undefined where the way ends early. */
function Find(path: string): unknown {
  let value: unknown = Mgr;
  for (const name of path.split('.').filter(Boolean)) {
    if (typeof value !== 'object' || value === null) return undefined;
    value = (value as Record<string, unknown>)[name];
  }
  return value;
}

function See(path = ''): string {
  const value = Find(path);
  return value === undefined ? `没有 ${path}` : Describe(value);
}

/** From now on its functions are measured. */
function Measure(path = ''): string {
  const value = Find(path);
  if (!path || typeof value !== 'object' || value === null) return `没有 ${path}`;
  Profiler.ProfilerObject(path, value);
  return `正在测量 ${path}，用 costs 查看`;
}

const Costs = () =>
  Profiler.GetProfile()
    .slice(0, many)
    .map(({ key, count, avg, max }) => `${key} ×${count}  ${avg.toFixed(2)} / ${max.toFixed(1)} ms`)
    .join('\n') || '还没有测量';

const Named = (part = '') =>
  Object.keys(PanelClassDic).filter((name) => name.toLowerCase().includes(part.toLowerCase()));

function Show(name = ''): string {
  if (!PanelClassDic[name]) return `没有界面 ${name}；相近的有 ${Named(name).slice(0, many).join(' ') || '无'}`;
  return Mgr.uiMgr.ShowPanelByType(name) ? `已打开 ${name}` : `打不开 ${name}`;
}

const commands: Readonly<Record<string, readonly [does: string, Run: (...words: string[]) => string]>> = {
  see: ['see player.mainPlayer.name：查看数据', See],
  measure: ['measure sceneObj：测量函数用时', Measure],
  costs: ['costs：平均与最长用时', Costs],
  find: ['find setting：查找界面', (part) => Named(part).join(' ') || '无'],
  show: ['show SettingPanelExt：打开界面', Show],
  hide: [
    'hide SettingPanelExt：关闭界面',
    (name = '') => {
      Mgr.uiMgr.HidePanelByType(name);
      return `已关闭 ${name}`;
    },
  ],
};

const help = [...Object.values(commands).map(([does]) => does), '&level 30：发送GM指令'].join('\n');

/** Some words have a meaning here; nothing of what is typed runs as a program. */
export function ReadCommand(line: string): string {
  const [word, ...rest] = line.trim().split(/\s+/);
  if (word.startsWith('&')) {
    Mgr.gm.SendReqGmCommandMessage(line.trim());
    return `已发送 ${line.trim()}`;
  }
  const command = Object.hasOwn(commands, word) ? commands[word] : undefined;
  return command ? command[1](...rest).slice(0, longest) : help;
}
