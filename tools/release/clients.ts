import { chmod, cp, mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join, relative, sep } from 'node:path';
import { type Zippable, zipSync } from 'fflate';
import { noticesFor } from '../notices.ts';
import type { BuiltProgram } from './program.ts';
import { type ClientPlatform, nodeVersion, runProgram, runtimeFor } from './runtimes.ts';
import type { ClientSettings } from './settings.ts';

/** The archive's folder, which is created when it is unpacked. */
const clientName = 'jianghu';

const shellStart = `#!/bin/sh
cd "$(dirname "$0")" || exit 1
exec runtime/node app/host.cjs
`;
/** If the player opens this file inside the archive, Windows unpacks nothing else. */
const windowsStart = (title: string) =>
  `@echo off
chcp 65001 >nul
title ${title}
if exist "%~dp0runtime\\node.exe" goto play
echo 请先解压整个文件夹，再打开其中的 Play.cmd。
pause
exit /b 1
:play
"%~dp0runtime\\node.exe" "%~dp0app\\host.cjs" || pause
`.replaceAll('\n', '\r\n');

interface StartScript {
  file: string;
  createScript: (title: string) => string;
  /** Tells players how to start the game, and where it keeps their data. */
  describeStart: (id: string) => string;
}

const macStart: StartScript = {
  file: 'Play.command',
  createScript: () => shellStart,
  describeStart: (id) => `双击 Play.command 开始游戏。
首次打开时系统可能提示“无法验证开发者”：请在“系统设置 → 隐私与安全性”中点击“仍要打开”。
游戏数据保存在“~/Library/Application Support/${id}”。`,
};

const startScripts: Record<ClientPlatform, StartScript> = {
  'win-x64': {
    file: 'Play.cmd',
    createScript: windowsStart,
    describeStart: (id) => `请先解压整个文件夹，再双击 Play.cmd 开始游戏。
首次打开时系统可能提示“Windows 已保护你的电脑”：请点击“更多信息”，再点击“仍要运行”。
游戏数据保存在“%LOCALAPPDATA%\\${id}”。`,
  },
  'darwin-arm64': macStart,
  'darwin-x64': macStart,
  'linux-x64': {
    file: 'play.sh',
    createScript: () => shellStart,
    describeStart: (id) => `双击 play.sh 并选择“运行”，或右键点击后选择“作为程序运行”，也可在终端中执行 ./play.sh。
游戏数据保存在“~/.local/share/${id}”。`,
  },
};

const readMe = ({ describeStart }: StartScript, { id, title, REPORT_URL }: ClientSettings) => `${title}

${describeStart(String(id))}
日志在其中的“.host/log”文件夹。

游戏在浏览器中运行。请保持随之打开的窗口，关闭它即结束游戏；关闭网页十分钟后，它会自行结束。
再次启动会打开另一个游戏窗口。
${REPORT_URL ? '程序出错时，会将错误内容、游戏版本和系统版本发送给发行商，不含账号和密码。\n' : ''}
所含软件和字体的许可见 NOTICES.txt。
`;

/** Writes a ZIP archive for Windows, where files need no executable flag. */
async function writeZip(folder: string, archive: string): Promise<void> {
  const files: Zippable = {};
  for (const entry of await readdir(folder, { recursive: true, withFileTypes: true })) {
    const path = join(entry.parentPath, entry.name);
    if (entry.isFile()) files[relative(join(folder, '..'), path).split(sep).join('/')] = await readFile(path);
  }
  await writeFile(archive, zipSync(files));
}

export interface ClientOptions extends BuiltProgram {
  platform: ClientPlatform;
  version: string;
  settings: ClientSettings;
  /** The folder in which the archive is written. */
  folder: string;
}

/**
 * Fetches what a platform's client runs on. Throws if this machine can't make that client, which a release finds out
 * before it draws all content.
 */
export async function preparePlatform(platform: ClientPlatform): Promise<void> {
  if (platform !== 'win-x64' && process.platform === 'win32')
    throw new Error('Clients for other systems are made on Linux or macOS: Windows knows no executable files.');
  await runtimeFor(platform);
}

/**
 * Packs a client that starts by a double click, without anything else installed. The page's folder must have its
 * settings and manifest by then.
 */
export async function packClient(options: ClientOptions): Promise<void> {
  const { platform, version, pageFolder, hostFile, settings, folder } = options;
  const runtime = await runtimeFor(platform);
  const unpacked = join(folder, 'unpacked');
  const client = join(unpacked, clientName);
  const startScript = startScripts[platform];
  const isWindows = platform === 'win-x64';
  const licence = await readFile(join(runtime, 'LICENSE'), 'utf8');
  const withPlatformLineEnds = (content: string) => (isWindows ? content.replace(/\r?\n/g, '\r\n') : content);
  await mkdir(join(client, 'app'), { recursive: true });
  await cp(pageFolder, join(client, 'app/page'), { recursive: true });
  await cp(hostFile, join(client, 'app/host.cjs'));
  await cp(runtime, join(client, 'runtime'), { recursive: true });
  await writeFile(join(client, startScript.file), startScript.createScript(settings.title));
  await chmod(join(client, startScript.file), 0o755);
  await writeFile(join(client, 'READ ME.txt'), withPlatformLineEnds(readMe(startScript, settings)));
  const notices = noticesFor([...options.pagePackages, ...options.hostPackages]);
  await writeFile(
    join(client, 'NOTICES.txt'),
    withPlatformLineEnds(`${notices}\n${'='.repeat(80)}\n\nNode.js ${nodeVersion}\n\n${licence}`),
  );
  const archive = join(folder, `${clientName}-${version}-${platform}`);
  if (isWindows) await writeZip(client, `${archive}.zip`);
  // Without this variable, the archive would get an additional file with macOS attributes for each file.
  else runProgram('tar', ['-czf', `${archive}.tar.gz`, '-C', unpacked, clientName], { COPYFILE_DISABLE: '1' });
  await rm(unpacked, { recursive: true });
}
