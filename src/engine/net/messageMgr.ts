import { BrowserSocket } from '#platform/webSocket';
import { MessageMgr_Native } from './messageMgrNative';

/** A game connection over WebSocket, for pages without a host. */
export class MessageMgr extends MessageMgr_Native {
  protected override _CreateSocket(): BrowserSocket {
    return new BrowserSocket('/webgame');
  }
}
