import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { promisify } from 'node:util';
import { Door } from './door.ts';
import { Guesses } from './guesses.ts';
import { isOffice, nameKey } from './names.ts';
import { Role } from './role.ts';
import type { Held } from './store.ts';
import type { World } from './world.ts';

interface Saved {
  /** Absent for those whom a channel vouches for. */
  password?: { salt: string; hash: string };
  role: number | null;
}

export interface Account {
  readonly name: string;
  role: Role | null;
}

/** Nobody can take a channel's user's name before he comes. */
const ofChannel = '|';
/** Below it are the world's own people. */
export const firstId = 10_000;
const longest = { name: 64, password: 128 };
const mostNewcomers = 5000;
/** Of roles that were left before this level, so many are kept. */
const [beginning, mostBeginners] = [5, 5000];
const keyOf = (account: string) => `accounts/${account}`;

/** On a thread of its own: it takes long on purpose, and nobody else shall wait for it. */
const hash = promisify<string, Buffer, number, Buffer>(scrypt);
const hashOf = (password: string, salt: string) => hash(password, Buffer.from(salt, 'base64'), 32);

/** Everybody who has ever logged in, and his role: here or away, found by account, id or name. */
export class People {
  private readonly roles = new Map<number, Held<Role>>();
  private readonly names = new Map<string, Role>();
  private readonly accounts = new Map<string, Account>();
  /** Accounts without a role, the oldest first: they are written when they have one, and have an end. */
  private readonly newcomers = new Map<string, Saved>();
  private readonly guesses = new Guesses();
  /** Looking at passwords is dear, and accounts by the thousand are nobody's wish. */
  private readonly doors = { all: new Door(2), newcomers: new Door(60, 1000) };
  private lastId = firstId - 1;

  constructor(private readonly world: World) {
    for (const key of world.store.written('roles/')) this.know(this.load(Number(key.slice('roles/'.length))));
  }

  private load(id: number): Role {
    const { store } = this.world;
    const held = store.find(`roles/${id}`, () => new Role(this.world, id));
    this.roles.set(id, held);
    this.lastId = Math.max(this.lastId, id);
    return store.touch(held);
  }

  private know(role: Role): Role {
    this.names.set(nameKey(role.name), role);
    return role;
  }

  private saved(name: string): Saved {
    const newcomer = this.newcomers.get(name);
    if (newcomer) return newcomer;
    if (this.world.store.has(keyOf(name))) return this.world.store.hold(keyOf(name), () => ({ role: null }));
    if (this.newcomers.size >= mostNewcomers) this.forgetNewcomer();
    const made: Saved = { role: null };
    this.newcomers.set(name, made);
    return made;
  }

  /** The first of those who have gone again. */
  private forgetNewcomer(): void {
    for (const name of this.newcomers.keys()) {
      if (this.world.players.has(name)) continue;
      this.newcomers.delete(name);
      this.accounts.delete(name);
      return;
    }
  }

  /** Of the roles that never went beyond the first steps, the one whose player has been away longest. */
  private forgetBeginner(): void {
    const beginners = this.all.filter(({ account, level }) => account && level < beginning);
    if (beginners.length < mostBeginners) return;
    const [gone] = beginners
      .filter(({ account }) => !this.world.players.has(account))
      .sort((a, b) => (a.seen || a.born) - (b.seen || b.born));
    if (!gone) return;
    const { id, name, account } = gone;
    const { store } = this.world;
    this.roles.delete(id);
    this.names.delete(nameKey(name));
    this.accounts.delete(account);
    store.forget([...store.keysUnder(`role/${id}/`), `roles/${id}`, keyOf(account)]);
  }

  /** From now on it is written. */
  keep(name: string): void {
    const newcomer = this.newcomers.get(name);
    if (!newcomer) return;
    this.newcomers.delete(name);
    this.world.store.hold(keyOf(name), () => newcomer);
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

  /** The account, made at its first login; null for a wrong password, and for who doesn't wait for the answer. */
  async open(name: string, password: string, isThere = () => true): Promise<Account | null> {
    if (!name || !password || name.includes(ofChannel)) return null;
    if (name.length > longest.name || password.length > longest.password) return null;
    const look = () => this.doors.all.pass(() => this.isRight(name, password), isThere);
    const isRight = await (this.find(name) ? look() : this.doors.newcomers.pass(look, isThere));
    if (isRight === null) return null;
    const delay = this.guesses.delay(name);
    if (!isRight) this.guesses.note(name);
    if (delay) await pause(delay);
    return isRight ? this.account(name) : null;
  }

  private async isRight(name: string, password: string): Promise<boolean> {
    const isNew = !this.find(name);
    const salt = (!isNew && this.saved(name).password?.salt) || randomBytes(16).toString('base64');
    const found = await hashOf(password, salt);
    // Somebody else may have taken the name meanwhile, or he himself has, over a line that he has lost.
    if (isNew && this.find(name)) return this.isRight(name, password);
    if (isNew) this.saved(name).password = { salt, hash: found.toString('base64') };
    const right = this.saved(name).password;
    return !!right && timingSafeEqual(found, Buffer.from(right.hash, 'base64'));
  }

  find(name: string): Account | undefined {
    return this.newcomers.has(name) || this.world.store.has(keyOf(name)) ? this.account(name) : undefined;
  }

  /** For a user of a channel, `user|channel`, who has been made sure of. */
  vouchedFor(name: string): Account {
    return this.account(name);
  }

  byId(id: number): Role | undefined {
    const held = this.roles.get(id);
    return held && this.world.store.touch(held);
  }

  byName(name: string): Role | undefined {
    const role = this.names.get(nameKey(name));
    return role && this.byId(role.id);
  }

  get all(): Role[] {
    return [...this.roles.values()].map(({ value }) => value);
  }

  isTaken(name: string): boolean {
    return this.names.has(nameKey(name)) || isOffice(name);
  }

  create(account: Account, name: string, job: number, id = this.lastId + 1): Role {
    this.forgetBeginner();
    const role = this.load(id);
    Object.assign(role, { name, account: id < firstId ? '' : account.name, job, born: this.world.date });
    this.keep(account.name);
    this.saved(account.name).role = role.id;
    account.role = role;
    return this.know(role);
  }

  rename(role: Role, name: string): void {
    this.names.delete(nameKey(role.name));
    role.name = name;
    this.know(role);
  }
}
