import { randomBytes } from 'node:crypto';

/** A channel's word for who somebody is, `user|channel`: good for one login, soon after it was given. */
export class Tickets {
  private readonly tickets = new Map<string, { user: string; until: number }>();

  give(user: string, seconds = 300): string {
    const token = randomBytes(24).toString('base64url');
    this.tickets.set(token, { user, until: Date.now() + seconds * 1000 });
    return token;
  }

  take(user: string, token: string): boolean {
    const ticket = this.tickets.get(token);
    if (!ticket || ticket.user !== user) return false;
    this.tickets.delete(token);
    return Date.now() <= ticket.until;
  }
}
