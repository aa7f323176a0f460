import { randomBytes } from 'node:crypto';
import { isSameSecret } from '../secret.ts';

const daySeconds = 86_400;

/**
 * Login tickets from channels, by `user|channel`. A ticket must be used soon. From then on it also serves to reconnect,
 * until the channel issues another.
 */
export class Tickets {
  private readonly tickets = new Map<string, { token: string; until: number }>();

  give(user: string, seconds = 300): string {
    const token = randomBytes(24).toString('base64url');
    this.tickets.set(user, { token, until: Date.now() + seconds * 1000 });
    return token;
  }

  /** The user was here until now: the ticket can be used for a day again. */
  keep(user: string): void {
    const ticket = this.tickets.get(user);
    if (ticket) ticket.until = Date.now() + daySeconds * 1000;
  }

  take(user: string, token: string): boolean {
    const ticket = this.tickets.get(user);
    if (!ticket || Date.now() > ticket.until || !isSameSecret(token, ticket.token)) return false;
    this.keep(user);
    return true;
  }
}
