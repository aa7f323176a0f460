import { audio } from '#platform/audio';
import { runPosted } from '#platform/callbackQueue';
import { events } from '#platform/events';
import { watchFaults } from '#platform/faultReports';
import { files } from '#platform/files';
import { HiddenClock } from '#platform/hiddenClock';
import { hostLink } from '#platform/hostLink';
import { logError, reportFault } from '#platform/log';
import { Socket } from '#platform/socket';
import { storage } from '#platform/storage';

/** Measures what goes to the loudspeakers. */
const connect = AudioNode.prototype.connect as (this: AudioNode, target: AudioNode) => AudioNode;
let analyser: AnalyserNode | undefined;
(AudioNode.prototype as any).connect = function (this: AudioNode, target: AudioNode) {
  if (target instanceof AudioDestinationNode) {
    analyser ??= target.context.createAnalyser();
    connect.call(this, analyser);
  }
  return connect.call(this, target);
};

function loudness(): number {
  const samples = new Float32Array(2048);
  analyser?.getFloatTimeDomainData(samples);
  return Math.max(...samples.map(Math.abs));
}

setInterval(runPosted, 5);
const start = await hostLink.open();
watchFaults(`Client ${start.version}`);
storage.open(start.storage);
files.open(start.files, start.program);

const platform = { audio, events, files, logError, reportFault, storage, HiddenClock, Socket, loudness };
export type Platform = typeof platform;
(window as any).platform = platform;
