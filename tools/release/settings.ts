/*
 * Checks the publisher's settings and turns them into those that a client is built with.
 * `settingRules` judges each given value alone, while `clientSettings` adds the checks that need
 * several values: required names, servers that the type calls for, and matching https. Faults are
 * collected and thrown together, so nothing is returned unless all checks pass. The result lays
 * the publisher's values over `nativeSettings` and then sets the fields that need a default or
 * come from the release.
 */
import { nativeSettings } from '../../host/nativeSettings.mjs';
import { EnumLoginType, PresetNames, type ServerRecord } from '../../src/gameConfig.ts';

/** The publisher's settings file; docs/publishing.md describes it. All of it is public. */
export interface PublisherSettings {
  /** Names the folder of the players' data. */
  id: string;
  title?: string;
  CDN_URL: string;
  WEB_CDN_URL: string;
  type?: number;
  /**
   * Fields that `isServer` doesn't ask for may be left out; `clientSettings` fills in the login
   * ones.
   */
  serverList?: Partial<ServerRecord>[];
  presetServers?: Record<string, Partial<ServerRecord>>;
  LOGIN_PASSWORD?: string;
  GATEWAY_URL?: string;
  GATEWAY_KEY?: string;
  WEB_SITE?: string;
  goldPerYuan?: number;
  /**
   * May have a query, unlike the folder addresses. If it is set, the clients' read-me tells
   * players that faults are sent.
   */
  REPORT_URL?: string;
  RELAY_URL?: string;
}

/**
 * Only the title has a known type; users of other fields must convert them, as the read-me does
 * with `id`.
 */
export type ClientSettings = Record<string, unknown> & { title: string };

const defaultTitle = '听雨江湖';

const isText = (value: unknown) => typeof value === 'string' && value !== '';
const isUrl = (value: unknown) => typeof value === 'string' && /^https?:\/\/\S+$/.test(value);
const isFolderUrl = (value: unknown) => isUrl(value) && /^[^?#]+\/$/.test(String(value));
const isServer = (server: Partial<ServerRecord>) =>
  isText(server.NAME) &&
  isText(server.SERVER_IP) &&
  isText(server.PLATFORM) &&
  Number.isInteger(server.SERVER_PORT) &&
  Number.isInteger(server.SERVER_ID);

/**
 * The type demands a rule for each setting, so a new one can't be added without its check. A
 * rule's text follows the setting's name in the message.
 */
const settingRules: Record<keyof PublisherSettings, [isValid: (value: any) => boolean, rule: string]> = {
  id: [(id) => /^[a-z0-9][a-z0-9-]*$/.test(id), 'must consist of small letters, digits and hyphens'],
  // It is written into pages and scripts, where other characters have a meaning.
  title: [(title) => /^[\p{L}\p{N} ·：-]+$/u.test(title), 'must consist of letters, digits, spaces, ·, ： and -'],
  CDN_URL: [isFolderUrl, 'must be the web address of the folder "update", with a slash at its end'],
  WEB_CDN_URL: [isFolderUrl, 'must be the web address of the folder "files", with a slash at its end'],
  // Type 0 keeps update and content in one folder, and asks for it at each start.
  type: [(type) => Number.isInteger(type) && type > 0, 'must be a number from 1 on; 0 is for developers'],
  serverList: [
    (list) => Array.isArray(list) && list.length > 0 && list.every(isServer),
    'must be a list of servers, each with NAME, SERVER_IP, SERVER_PORT, SERVER_ID and PLATFORM',
  ],
  presetServers: [
    (servers) => Object.values<Partial<ServerRecord>>(servers).every(({ SERVER_IP }) => isText(SERVER_IP)),
    'must have a SERVER_IP for each server',
  ],
  LOGIN_PASSWORD: [isText, 'must be a text'],
  GATEWAY_URL: [isFolderUrl, 'must be a web address with a slash at its end'],
  GATEWAY_KEY: [isText, 'must be a text'],
  WEB_SITE: [isUrl, 'must be a web address'],
  goldPerYuan: [(gold) => Number.isFinite(gold) && gold > 0, 'must be a number above 0'],
  REPORT_URL: [isUrl, 'must be a web address'],
  // Passwords travel over it. Only for a trial on one machine they needn't be encrypted.
  RELAY_URL: [(url) => /^(wss:\/\/|ws:\/\/127\.0\.0\.1[:/])[^\s#]+$/.test(url), 'must begin with wss://'],
};

/** Returns the settings of a client. Throws an error that lists all that is wrong with the publisher's. */
export function clientSettings(publisher: PublisherSettings, updateKey: string): ClientSettings {
  // These defaults serve the checks across settings; the rules below see only what the publisher
  // gave.
  const { type = nativeSettings.type, serverList = [], presetServers = {} } = publisher;
  const faults = Object.entries(publisher).flatMap(([name, value]) => {
    // Looks at own names only, so that an inherited one such as `toString` counts as unknown too.
    if (!Object.hasOwn(settingRules, name)) return `${name} is no setting`;
    const [isValid, rule] = settingRules[name as keyof PublisherSettings];
    return isValid(value) ? [] : `${name} ${rule}`;
  });
  // Tests for presence, not for content: an empty `id` is already reported by its rule.
  for (const name of ['id', 'CDN_URL', 'WEB_CDN_URL']) if (!(name in publisher)) faults.push(`${name} is missing`);
  const presets = PresetNames(type);
  for (const name of presets)
    if (!presetServers[name]) faults.push(`presetServers lacks "${name}", needed by type ${type}`);
  if (!presets.length && !serverList.length) faults.push('serverList is missing');
  for (const name of ['WEB_CDN_URL', 'GATEWAY_URL'] as const)
    if (/^https:/.test(publisher.CDN_URL) && /^http:/.test(publisher[name] ?? ''))
      faults.push(`${name} must begin with https: if CDN_URL does, or browsers block it`);
  if (faults.length) throw new Error(`The settings are wrong:\n${faults.map((fault) => `- ${fault}`).join('\n')}`);
  const serverDefaults = { LOGIN_TYPE: EnumLoginType.ShowLoginPanel, USER_NAME: '', PASSWORD: '' };
  // Later entries win. `title` and `serverList` must follow the publisher's values to keep their
  // defaults, and within a server its own fields replace `serverDefaults`.
  return {
    ...nativeSettings,
    ...publisher,
    title: publisher.title ?? defaultTitle,
    serverList: serverList.map((server) => ({ ...serverDefaults, ...server })),
    updateKey,
    isListInstalled: true,
  };
}
