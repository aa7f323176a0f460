import { randomBytes } from 'node:crypto';
import { isSameSecret } from '../secret.ts';

const daySeconds = 86_400;

/**
 * Login tickets from channels, by `user|channel`. A ticket must be used soon. From then on it also serves to reconnect,
 * until the channel issues another.
 */
export class Tickets {
  private readonly tickets = new Map<string, { token: string; expiresAt: number }>();

  issueToken(user: string, seconds = 300): string {
    const token = randomBytes(24).toString('base64url');
    this.tickets.set(user, { token, expiresAt: Date.now() + seconds * 1000 });
    return token;
  }

  /** The user was here until now: the ticket can be used for a day again. */
  extendTicket(user: string): void {
    const ticket = this.tickets.get(user);
    if (ticket) ticket.expiresAt = Date.now() + daySeconds * 1000;
  }

  redeemToken(user: string, token: string): boolean {
    const ticket = this.tickets.get(user);
    if (!ticket || Date.now() > ticket.expiresAt || !isSameSecret(token, ticket.token)) return false;
    this.extendTicket(user);
    return true;
  }
}
