import { TimerUtil } from '#engine/utils/timerUtil';
import { log, logForSupport } from '#platform/log';
import { Socket } from '#platform/socket';

/** Is called with the events of a connection. `isCross` is true for that to the battle server. */
export interface ConnectionTarget {
  OnOpen(isCross: boolean): void;
  OnClose(isCross: boolean): void;
  OnError(isCross: boolean): void;
  OnMessage(data: Uint8Array, isCross: boolean): void;
}

/** The transport of one game connection: knows bytes, not messages. */
export class MessageMgr_Native {
  static readonly EMPTY_FUNCTION = (): void => {};

  private _socket: Pick<Socket, keyof Socket> | null = null;
  private _timer4timeout: number | undefined;
  _ip: string | null = null;
  _port: number | null = null;

  protected _CreateSocket(): Pick<Socket, keyof Socket> {
    return new Socket();
  }

  Connect(ip: string, port: number, target: ConnectionTarget, isCross: boolean, timeout = 10): void {
    this.Close();
    this._ip = ip;
    this._port = port;
    const socket = this._CreateSocket();
    this._socket = socket;
    socket.connectTimeout = timeout;
    socket.on('connect', () => {
      this.ClearConnectTimer();
      target.OnOpen(isCross);
    });
    socket.on('disconnect', (reason = 'closed') => {
      logForSupport(`connection to ${ip}:${port}: ${reason}`);
      this.ClearConnectTimer();
      target.OnClose(isCross);
    });
    socket.on('error', (reason = 'refused') => {
      logForSupport(`connection to ${ip}:${port}: ${reason}`);
      this.ClearConnectTimer();
      target.OnError(isCross);
    });
    socket.on('message', (data) => target.OnMessage(data, isCross));
    this.ClearConnectTimer();
    // Stands in for failures that the socket itself never reports.
    this._timer4timeout = TimerUtil.SetTimeout(this, () => target.OnError(isCross), (timeout + 2) * 1000);
    socket.connect(ip, port);
  }

  Send(bytes: Uint8Array, length: number): boolean {
    if (!this.IsConnected()) return false;
    this._socket!.send(bytes, length);
    return true;
  }

  /** Closes the socket without further callbacks, except for the timeout of a connection attempt. */
  Close(): void {
    const socket = this._socket;
    if (!socket) return;
    log('server socket close...');
    for (const event of ['connect', 'disconnect', 'error', 'message'] as const)
      socket.on(event, MessageMgr_Native.EMPTY_FUNCTION);
    socket.close();
    this._socket = null;
  }

  IsConnected(): boolean {
    return this._socket?.connected ?? false;
  }

  IsConnectedOrConnecting(): boolean {
    return !!this._socket;
  }

  ClearConnectTimer(): void {
    if (this._timer4timeout !== undefined) TimerUtil.ClearTimeout(this._timer4timeout);
    this._timer4timeout = undefined;
  }
}
