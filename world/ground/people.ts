import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { promisify } from 'node:util';
import { PasswordThrottle } from './guesses.ts';
import { looksOfficial, nameKey } from './names.ts';
import { Role } from './role.ts';
import { Semaphore } from './semaphore.ts';
import type { StoreEntry } from './store.ts';
import type { World } from './world.ts';

interface Saved {
  /** Accounts of channels have none. */
  password?: { salt: string; hash: string };
  role: number | null;
}

export interface Account {
  readonly name: string;
  role: Role | null;
}

/** Stands between user and channel in an account's name. Other names can't contain it, so nobody can take these. */
const channelSign = '|';
/** The first id of players; lower ones belong to residents. */
export const firstId = 10_000;
const maxLength = { name: 64, password: 128 };
const maxNewcomers = 5000;
/** Roles that were left below this level may be deleted. */
const keptFromLevel = 5;
/** How many of them are kept. */
const maxBeginners = 5000;
const keyOf = (account: string) => `accounts/${account}`;

/** Slow on purpose, so it runs on a thread of its own. */
const hash = promisify<string, Buffer, number, Buffer>(scrypt);
const hashOf = (password: string, salt: string) => hash(password, Buffer.from(salt, 'base64'), 32);

/** All accounts and their roles, online or not, found by account, id or name. */
export class People {
  private readonly roles = new Map<number, StoreEntry<Role>>();
  private readonly names = new Map<string, Role>();
  private readonly accounts = new Map<string, Account>();
  /** Accounts without a role, the oldest first. They are saved once they have one. */
  private readonly newcomers = new Map<string, Saved>();
  private readonly guesses = new PasswordThrottle();
  /** Passwords are slow to check: two at a time. New accounts: 60 at first, then one a second. */
  private readonly limits = { all: new Semaphore(2), newcomers: new Semaphore(60, 1000) };
  private lastId = firstId - 1;

  constructor(private readonly world: World) {
    for (const key of world.store.savedKeysUnder('roles/'))
      this.indexName(this.load(Number(key.slice('roles/'.length))));
  }

  private load(id: number): Role {
    const { store } = this.world;
    const held = store.findOrCreateEntry(`roles/${id}`, () => new Role(this.world, id));
    this.roles.set(id, held);
    this.lastId = Math.max(this.lastId, id);
    return store.markTouched(held);
  }

  private indexName(role: Role): Role {
    this.names.set(nameKey(role.name), role);
    return role;
  }

  private saved(name: string): Saved {
    const newcomer = this.newcomers.get(name);
    if (newcomer) return newcomer;
    if (this.world.store.has(keyOf(name))) return this.world.store.getOrCreate(keyOf(name), () => ({ role: null }));
    if (this.newcomers.size >= maxNewcomers) this.forgetNewcomer();
    const made: Saved = { role: null };
    this.newcomers.set(name, made);
    return made;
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
    const beginners = this.all.filter(({ account, level }) => account && level < keptFromLevel);
    if (beginners.length < maxBeginners) return;
    const [gone] = beginners
      .filter(({ account }) => !this.world.players.has(account))
      .sort((a, b) => (a.seen || a.born) - (b.seen || b.born));
    if (!gone) return;
    const { id, name, account } = gone;
    const { store } = this.world;
    this.roles.delete(id);
    this.names.delete(nameKey(name));
    this.accounts.delete(account);
    store.deleteKeys([...store.keysUnder(`role/${id}/`), `roles/${id}`, keyOf(account)]);
  }

  /** Saves an account from now on. */
  saveAccount(name: string): void {
    const newcomer = this.newcomers.get(name);
    if (!newcomer) return;
    this.newcomers.delete(name);
    this.world.store.getOrCreate(keyOf(name), () => newcomer);
  }

  private account(name: string): Account {
    let account = this.accounts.get(name);
    if (!account) {
      const { role } = this.saved(name);
      account = { name, role: role === null ? null : (this.roles.get(role)?.value ?? null) };
      this.accounts.set(name, account);
    }
    return account;
  }

  /** The account, made at its first login. Null for a wrong password, or if the client has gone meanwhile. */
  async logIn(name: string, password: string, isThere = () => true): Promise<Account | null> {
    if (!name || !password || name.includes(channelSign)) return null;
    if (name.length > maxLength.name || password.length > maxLength.password) return null;
    const look = () => this.limits.all.run(() => this.isRight(name, password), isThere);
    const isRight = await (this.find(name) ? look() : this.limits.newcomers.run(look, isThere));
    if (isRight === null) return null;
    const delay = this.guesses.delayMs(name);
    if (!isRight) this.guesses.recordWrongPassword(name);
    if (delay) await pause(delay);
    return isRight ? this.account(name) : null;
  }

  private async isRight(name: string, password: string): Promise<boolean> {
    const isNew = !this.find(name);
    const salt = (!isNew && this.saved(name).password?.salt) || randomBytes(16).toString('base64');
    const found = await hashOf(password, salt);
    // Meanwhile somebody may have taken the name: even the same player, over a connection that was lost.
    if (isNew && this.find(name)) return this.isRight(name, password);
    if (isNew) this.saved(name).password = { salt, hash: found.toString('base64') };
    const right = this.saved(name).password;
    return !!right && timingSafeEqual(found, Buffer.from(right.hash, 'base64'));
  }

  find(name: string): Account | undefined {
    return this.newcomers.has(name) || this.world.store.has(keyOf(name)) ? this.account(name) : undefined;
  }

  /** The account of a channel's user, `user|channel`, whose ticket has been checked. */
  vouchedFor(name: string): Account {
    return this.account(name);
  }

  byId(id: number): Role | undefined {
    const held = this.roles.get(id);
    return held && this.world.store.markTouched(held);
  }

  byName(name: string): Role | undefined {
    const role = this.names.get(nameKey(name));
    return role && this.byId(role.id);
  }

  get all(): Role[] {
    return [...this.roles.values()].map(({ value }) => value);
  }

  isTaken(name: string): boolean {
    return this.names.has(nameKey(name)) || looksOfficial(name);
  }

  create(account: Account, name: string, job: number, id = this.lastId + 1): Role {
    this.forgetBeginner();
    const role = this.load(id);
    Object.assign(role, { name, account: id < firstId ? '' : account.name, job, born: this.world.date });
    this.saveAccount(account.name);
    this.saved(account.name).role = role.id;
    account.role = role;
    return this.indexName(role);
  }

  rename(role: Role, name: string): void {
    this.names.delete(nameKey(role.name));
    role.name = name;
    this.indexName(role);
  }
}
