import { BrowserSocket } from '#platform/webSocket';
import { MessageMgr_Native } from './messageMgrNative';

/** The same for a page without a host, which reaches servers that speak WebSocket. */
export class MessageMgr extends MessageMgr_Native {
  protected override _NewSocket(): BrowserSocket {
    return new BrowserSocket('/webgame');
  }
}
