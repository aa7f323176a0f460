import { GameConfig } from '../../src/gameConfig.ts';
import { httpPost } from '../../src/platform/http.ts';

type Handler = (name: string, data?: Record<string, string>) => void;

/** Real channel software asks the player before it tries again. */
const pause = 1000;

/** Channel software as a phone's package would bring it: it logs one user in, at the world's own gateway. */
export class QuickStandIn {
  readonly channelHasExitDialog = true;
  /** Everything that the game has told or asked, in order. */
  readonly told: [what: string, record?: object][] = [];
  /** False from the beginning of a login to its success. Until then the game has no valid ticket. */
  isLoggedIn = false;
  private handler: Handler = () => {};

  constructor(
    private readonly user: string,
    public password: string,
    private readonly channel = 7,
  ) {}

  init(handler: Handler): void {
    this.handler = handler;
    handler('init_success');
  }

  login(): void {
    const { user, password, channel } = this;
    this.isLoggedIn = false;
    const form = new URLSearchParams({ user, password, channel: String(channel) });
    const fail = () => setTimeout(() => this.handler('login_failed'), pause);
    httpPost(
      `${GameConfig.GATEWAY_URL}channelLogin`,
      String(form),
      {},
      (status, text) => {
        const { state, ...login } = status === 200 ? JSON.parse(text) : { state: status };
        this.isLoggedIn = state === 0;
        if (this.isLoggedIn) this.handler('login_success', login);
        else fail();
      },
      fail,
    );
  }

  logout(): void {
    this.told.push(['logout']);
    this.handler('logout_success');
  }

  exit(): void {
    this.told.push(['exit']);
    this.handler('exit_success');
  }

  pay(record: object): void {
    this.told.push(['pay', record]);
    this.handler('pay_success');
  }

  updateRoleInfo(record: object): void {
    this.told.push(['role', record]);
  }

  getChannelType = (): number => this.channel;
}
