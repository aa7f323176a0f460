import { randomBytes } from 'node:crypto';
import { isSameSecret } from '../secret.ts';

const day = 86_400;

/**
 * A channel's word for who somebody is, `user|channel`. It must be used soon after it was given; from then on it also lets
 * back in who has lost his line, until the channel gives him another.
 */
export class Tickets {
  private readonly tickets = new Map<string, { token: string; until: number }>();

  give(user: string, seconds = 300): string {
    const token = randomBytes(24).toString('base64url');
    this.tickets.set(user, { token, until: Date.now() + seconds * 1000 });
    return token;
  }

  /** He has been here until now. */
  keep(user: string): void {
    const ticket = this.tickets.get(user);
    if (ticket) ticket.until = Date.now() + day * 1000;
  }

  take(user: string, token: string): boolean {
    const ticket = this.tickets.get(user);
    if (!ticket || Date.now() > ticket.until || !isSameSecret(token, ticket.token)) return false;
    this.keep(user);
    return true;
  }
}
