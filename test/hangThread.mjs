// Runs beside the thread of a test file, and ends the process when a test has blocked that thread for too long.
import { writeSync } from 'node:fs';
import { Session } from 'node:inspector';
import { parentPort } from 'node:worker_threads';

/** If the debugger can't pause a thread within this time, in milliseconds, it runs no code and is idle. */
const idleMs = 2000;
let timer;

function end(name, places = []) {
  writeSync(2, `\nHANGS: ${[name, ...places].join('\n    at ')}\n`);
  process.kill(process.pid, 'SIGKILL');
}

parentPort.on('message', (watched) => {
  clearTimeout(timer);
  if (!watched) return;
  timer = setTimeout(() => {
    const session = new Session();
    session.connectToMainThread();
    const urls = new Map();
    session.on('Debugger.scriptParsed', ({ params }) => urls.set(params.scriptId, params.url));
    session.on('Debugger.paused', ({ params }) => {
      const frames = params.callFrames.filter(({ location }) => !urls.get(location.scriptId)?.includes('node_modules'));
      end(
        watched.name,
        frames.map(({ functionName, location: { scriptId, lineNumber } }) => {
          return `${functionName || '(unnamed)'} (${urls.get(scriptId)}:${lineNumber + 1})`;
        }),
      );
    });
    session.post('Debugger.enable');
    session.post('Debugger.pause');
    setTimeout(end, idleMs, watched.name);
  }, watched.limitMs);
});
