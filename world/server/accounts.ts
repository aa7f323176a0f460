import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Role } from './role.ts';

export interface Account {
  name: string;
  /** Absent for those whom a channel vouches for. */
  password?: { salt: string; hash: string };
  role: Role | null;
}

/** Nobody can take a channel's user's name before he comes. */
const ofChannel = '|';

const hashOf = (password: string, salt: string) => scryptSync(password, Buffer.from(salt, 'base64'), 32);

/** Everybody who has ever logged in, with his role; kept in one file of the data folder, or nowhere without one. */
export class Accounts {
  private readonly accounts = new Map<string, Account>();
  private readonly roles = new Map<string, Role>();
  private readonly file: string | null;

  constructor(folder: string | null) {
    if (folder) mkdirSync(folder, { recursive: true });
    this.file = folder && join(folder, 'accounts.json');
    if (!this.file || !existsSync(this.file)) return;
    for (const account of JSON.parse(readFileSync(this.file, 'utf8')) as Account[]) {
      this.accounts.set(account.name, account);
      if (account.role) this.roles.set(account.role.name, account.role);
    }
  }

  /** The account, made at its first login; null for a wrong password. */
  open(name: string, password: string): Account | null {
    if (!name || !password || name.includes(ofChannel)) return null;
    const known = this.accounts.get(name);
    if (!known) {
      const salt = randomBytes(16).toString('base64');
      return this.add({ name, password: { salt, hash: hashOf(password, salt).toString('base64') }, role: null });
    }
    if (!known.password) return null;
    const { salt, hash } = known.password;
    return timingSafeEqual(hashOf(password, salt), Buffer.from(hash, 'base64')) ? known : null;
  }

  find(name: string): Account | undefined {
    return this.accounts.get(name);
  }

  /** For a user of a channel, `user|channel`, who has been made sure of. */
  vouchedFor(name: string): Account {
    return this.accounts.get(name) ?? this.add({ name, role: null });
  }

  private add(account: Account): Account {
    this.accounts.set(account.name, account);
    this.save();
    return account;
  }

  isTaken(roleName: string): boolean {
    return this.roles.has(roleName);
  }

  giveRole(account: Account, role: Role): void {
    account.role = role;
    this.roles.set(role.name, role);
    this.save();
  }

  get roleCount(): number {
    return this.roles.size;
  }

  /** Through a second file, so that a crash in between leaves the old one whole. */
  save(): void {
    if (!this.file) return;
    writeFileSync(`${this.file}.new`, JSON.stringify([...this.accounts.values()]), { mode: 0o600 });
    renameSync(`${this.file}.new`, this.file);
  }
}
