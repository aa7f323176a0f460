/** Which login request a server expects once the connection is open. */
export const EnumLoginType = { Normal: 0, ShowLoginPanel: 1, App: 2 } as const;

export interface ServerRecord {
  SERVER_IP: string;
  SERVER_PORT: number;
  LOGIN_TYPE: number;
  USER_NAME: string;
  PASSWORD: string;
  PLATFORM: string;
  SERVER_ID: number;
  NAME: string;
  SCALE?: number;
  OPENDAYS?: number;
  OPEN_TIME?: number;
  STATE?: number;
  IS_GM?: boolean;
}

export interface LoginRecord {
  userID: string;
  username: string;
  sdkUserID: string;
  sdkUsername: string;
  timestamp: string;
  extension: string;
  token: string;
}

export interface GatewayRole {
  serverId?: number | string;
  roleName: string;
  level: number;
  job: number;
}

/** The start-up configuration. It is filled before the boot scene runs; login and hot update change parts of it. */
export const GameConfig = {
  /**
   * Build type: 0 developers, 1 review, 2 external test, 5 mobile test, 6 mobile test with the developers' servers.
   * These offer their own servers if `presetServers` has addresses for them; other types keep `serverList`.
   */
  type: 3,
  serverList: [] as ServerRecord[],
  /** Addresses, and optionally ids and account names, of the build type's servers, by their `NAME`. */
  presetServers: undefined as Record<string, Partial<ServerRecord>> | undefined,
  current: undefined as ServerRecord | undefined,
  CDN_URL: '',
  WEB_CDN_URL: '',
  GATEWAY_URL: '',
  /** Shared with the gateway, which checks the requests signed with it. */
  GATEWAY_KEY: '',
  /** One channel's address for logging the chosen server, and the key that signs the entries. */
  LOG_URL: '',
  LOG_TOKEN: '',
  /** Sent instead of the typed password, for servers that expect a fixed one. */
  LOGIN_PASSWORD: '',
  /** The publisher's page for players. */
  WEB_SITE: '',
  /** Gold for one yuan, wherever it is sold or its price is shown. */
  goldPerYuan: 500,
  /** True if the client is installed like an app and can write files: only then it updates itself before the start. */
  isNative: false,
  /** The public key for update lists (SPKI, base64). Without it, only lists that come over HTTPS are trusted. */
  updateKey: '',
  /** Missing or changed files are fetched one by one when first needed. */
  isWebMode: false,
  /** How many content files are downloaded at the same time. */
  maxDownloads: 8,
  /** The longest pause before a failed download is repeated. */
  maxRetryPauseMs: 30_000,
  /**
   * True if the list of content files is installed with the program; the content server then names each file by its
   * SHA-256 digest. Otherwise the server has the list, and files keep their paths.
   */
  isListInstalled: false,
  /** True if the program comes with the whole font in one file: a publisher's own. Otherwise the font has many parts. */
  hasWholeFont: false,
  storagePath: '',
  downloadPath: '',
  engineVersion: '',
  /** Version of the host beside the page, see `hostVersion`. */
  hostVersion: 0,
  /** The account that is logged in at the channel. */
  u8login: undefined as Partial<LoginRecord> | undefined,
  /** The account's roles on all servers; null while it has none. */
  roleData: null as GatewayRole[] | null,
};

/** The client always has sockets and files, so the code for plain browsers is never used. */
export const EngineCost = { TYPE_CLINET: 0, TYPE_WEB: 1, engieType: 0 };

type PresetServer = Pick<ServerRecord, 'SERVER_PORT' | 'PLATFORM' | 'NAME'>;

const publicTestServer: PresetServer = { SERVER_PORT: 8000, PLATFORM: 'Pelk', NAME: '手游外网测试服' };
const releaseServer1: PresetServer = { SERVER_PORT: 8000, PLATFORM: 'Pelk', NAME: '正式1服' };
const releaseServer3: PresetServer = { SERVER_PORT: 8020, PLATFORM: 'Pelk', NAME: '正式3服' };
const reviewServer: PresetServer = { SERVER_PORT: 8000, PLATFORM: 'Kesto', NAME: '版署服' };
const mobileTestServer: PresetServer = { SERVER_PORT: 8040, PLATFORM: 'Sorv', NAME: '手游测试服' };
const CreateDeveloperServer = (number: number, PLATFORM: string, SERVER_PORT = 7777): PresetServer => ({
  SERVER_PORT,
  PLATFORM,
  NAME: `开发${number}服`,
});
const [dev1, dev2, dev3, dev4] = [1, 2, 3, 4].map((number) => CreateDeveloperServer(number, 'Kesto'));
const [dev5, dev6] = [5, 6].map((number) => CreateDeveloperServer(number, 'Pelk'));
const dev7 = CreateDeveloperServer(7, 'Kesto');
const dev8 = CreateDeveloperServer(8, '16', 8000);

const presetsByBuildType: Record<number, { servers: PresetServer[]; current: PresetServer }> = {
  0: {
    servers: [
      publicTestServer,
      releaseServer1,
      releaseServer3,
      dev1,
      dev2,
      dev3,
      dev4,
      dev5,
      dev6,
      dev7,
      reviewServer,
      dev8,
    ],
    current: dev3,
  },
  1: { servers: [reviewServer], current: reviewServer },
  2: { servers: [publicTestServer], current: publicTestServer },
  5: { servers: [mobileTestServer], current: mobileTestServer },
  6: { servers: [mobileTestServer, dev3, dev4, dev5, dev6, dev7, dev8, dev1, dev2], current: mobileTestServer },
};

/** The names of the servers that a build type offers. Empty for types that keep the given list. */
export const PresetNames = (type: number): string[] =>
  (presetsByBuildType[type]?.servers ?? []).map(({ NAME }) => NAME);

/** Replaces the server list by the build type's own servers, as far as `presetServers` has their addresses. */
export function ApplyPresets(): void {
  const { type, presetServers } = GameConfig;
  const preset = presetsByBuildType[type];
  if (!preset || !presetServers) return;
  GameConfig.serverList = preset.servers.flatMap((server, index) => {
    const { SERVER_IP, ...others } = presetServers[server.NAME] ?? {};
    if (!SERVER_IP) return [];
    const general = { LOGIN_TYPE: EnumLoginType.ShowLoginPanel, USER_NAME: '', PASSWORD: '', SCALE: 2 };
    return [{ ...general, ...server, SERVER_IP, SERVER_ID: index + 1, ...others }];
  });
  const { serverList } = GameConfig;
  GameConfig.current = serverList.find(({ NAME }) => NAME === preset.current.NAME) ?? serverList[0];
}
