import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { promisify } from 'node:util';
import { assign } from '../../src/platform/assign.ts';
import { looksOfficial, nameKey } from './names.ts';
import { PasswordThrottle } from './passwordThrottle.ts';
import { Role } from './role.ts';
import { Semaphore } from './semaphore.ts';
import type { StoreEntry } from './store.ts';
import type { World } from './world.ts';

interface SavedAccount {
  /** Accounts of channels have none. */
  password?: { salt: string; hash: string };
  role: number | null;
}

export interface Account {
  readonly name: string;
  role: Role | null;
}

/** Stands between user and channel in an account's name. Other names can't contain it, so nobody can take these. */
const channelSeparator = '|';
/** The first id of players; lower ones belong to residents. */
export const firstPlayerId = 10_000;
const maxLength = { name: 64, password: 128 };
const maxNewcomers = 5000;
/** Roles that were left below this level may be deleted. */
const minKeptLevel = 5;
/** How many of them are kept. */
const maxBeginners = 5000;
const accountKey = (account: string) => `accounts/${account}`;

/** Slow on purpose, so it runs on a thread of its own. */
const scryptAsync = promisify<string, Buffer, number, Buffer>(scrypt);
const hashPassword = (password: string, salt: string) => scryptAsync(password, Buffer.from(salt, 'base64'), 32);

/** All accounts and their roles, online or not, found by account, id or name. */
export class RoleRegistry {
  private readonly rolesById = new Map<number, StoreEntry<Role>>();
  private readonly rolesByName = new Map<string, Role>();
  private readonly accounts = new Map<string, Account>();
  /** Accounts without a role, the oldest first. They are saved once they have one. */
  private readonly newcomers = new Map<string, SavedAccount>();
  private readonly passwordThrottle = new PasswordThrottle();
  /** Passwords are slow to check: two at a time. New accounts: 60 at first, then one a second. */
  private readonly loginLimits = { all: new Semaphore(2), newcomers: new Semaphore(60, 1000) };
  private lastId = firstPlayerId - 1;

  constructor(private readonly world: World) {
    for (const key of world.store.savedKeysUnder('roles/'))
      this.indexName(this.loadRole(Number(key.slice('roles/'.length))));
  }

  private loadRole(id: number): Role {
    const { store } = this.world;
    const entry = store.findOrCreateEntry(`roles/${id}`, () => new Role(this.world, id));
    this.rolesById.set(id, entry);
    this.lastId = Math.max(this.lastId, id);
    return store.markTouched(entry);
  }

  private indexName(role: Role): Role {
    this.rolesByName.set(nameKey(role.name), role);
    return role;
  }

  private savedAccountOf(name: string): SavedAccount {
    const newcomer = this.newcomers.get(name);
    if (newcomer) return newcomer;
    if (this.world.store.has(accountKey(name)))
      return this.world.store.getOrCreate(accountKey(name), () => ({ role: null }));
    if (this.newcomers.size >= maxNewcomers) this.forgetNewcomer();
    const created: SavedAccount = { role: null };
    this.newcomers.set(name, created);
    return created;
  }

  /** Forgets the oldest account without a role whose player has gone. */
  private forgetNewcomer(): void {
    for (const name of this.newcomers.keys()) {
      if (this.world.players.has(name)) continue;
      this.newcomers.delete(name);
      this.accounts.delete(name);
      return;
    }
  }

  /** Deletes the low-level role whose player has been away longest, if there are too many. */
  private forgetBeginner(): void {
    const beginners = this.all.filter(({ account, level }) => account && level < minKeptLevel);
    if (beginners.length < maxBeginners) return;
    const [oldest] = beginners
      .filter(({ account }) => !this.world.players.has(account))
      .sort((a, b) => (a.seen || a.born) - (b.seen || b.born));
    if (!oldest) return;
    const { id, name, account } = oldest;
    const { store } = this.world;
    this.rolesById.delete(id);
    this.rolesByName.delete(nameKey(name));
    this.accounts.delete(account);
    store.deleteKeys([...store.keysUnder(`role/${id}/`), `roles/${id}`, accountKey(account)]);
  }

  /** Saves an account from now on. */
  saveAccount(name: string): void {
    const newcomer = this.newcomers.get(name);
    if (!newcomer) return;
    this.newcomers.delete(name);
    this.world.store.getOrCreate(accountKey(name), () => newcomer);
  }

  private accountFor(name: string): Account {
    let account = this.accounts.get(name);
    if (!account) {
      const { role } = this.savedAccountOf(name);
      account = { name, role: role === null ? null : (this.rolesById.get(role)?.value ?? null) };
      this.accounts.set(name, account);
    }
    return account;
  }

  /**
   * The account, made at its first login. Null for a wrong password, or if the client has gone meanwhile. Under many
   * logins the clients' addresses take turns.
   */
  async logIn(name: string, password: string, isClientThere = () => true, address = ''): Promise<Account | null> {
    if (!name || !password || name.includes(channelSeparator)) return null;
    if (name.length > maxLength.name || password.length > maxLength.password) return null;
    const checkPassword = () =>
      this.loginLimits.all.run(() => this.isRightPassword(name, password), isClientThere, address);
    const isRight = await (this.findAccount(name)
      ? checkPassword()
      : this.loginLimits.newcomers.run(checkPassword, isClientThere, address));
    if (isRight === null) return null;
    const delayMs = this.passwordThrottle.delayMs(name);
    if (!isRight) this.passwordThrottle.recordWrongPassword(name);
    if (delayMs) await pause(delayMs);
    return isRight ? this.accountFor(name) : null;
  }

  private async isRightPassword(name: string, password: string): Promise<boolean> {
    const isNew = !this.findAccount(name);
    const salt = (!isNew && this.savedAccountOf(name).password?.salt) || randomBytes(16).toString('base64');
    const enteredHash = await hashPassword(password, salt);
    // Meanwhile somebody may have taken the name: even the same player, over a connection that was lost.
    if (isNew && this.findAccount(name)) return this.isRightPassword(name, password);
    if (isNew) this.savedAccountOf(name).password = { salt, hash: enteredHash.toString('base64') };
    const savedPassword = this.savedAccountOf(name).password;
    return !!savedPassword && timingSafeEqual(enteredHash, Buffer.from(savedPassword.hash, 'base64'));
  }

  findAccount(name: string): Account | undefined {
    return this.newcomers.has(name) || this.world.store.has(accountKey(name)) ? this.accountFor(name) : undefined;
  }

  /** The account of a channel's user, `user|channel`, whose ticket has been checked. */
  channelAccount(name: string): Account {
    return this.accountFor(name);
  }

  byId(id: number): Role | undefined {
    const entry = this.rolesById.get(id);
    return entry && this.world.store.markTouched(entry);
  }

  byName(name: string): Role | undefined {
    const role = this.rolesByName.get(nameKey(name));
    return role && this.byId(role.id);
  }

  get all(): Role[] {
    return [...this.rolesById.values()].map(({ value }) => value);
  }

  isNameTaken(name: string): boolean {
    return this.rolesByName.has(nameKey(name)) || looksOfficial(name);
  }

  createRole(account: Account, name: string, job: number, id = this.lastId + 1): Role {
    this.forgetBeginner();
    const role = this.loadRole(id);
    assign(role, { name, account: id < firstPlayerId ? '' : account.name, job, born: this.world.date });
    this.saveAccount(account.name);
    this.savedAccountOf(account.name).role = role.id;
    account.role = role;
    return this.indexName(role);
  }

  renameRole(role: Role, name: string): void {
    this.rolesByName.delete(nameKey(role.name));
    role.name = name;
    this.indexName(role);
  }
}
