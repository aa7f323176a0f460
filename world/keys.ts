import { createSign, generateKeyPairSync, type KeyObject } from 'node:crypto';

/** The publisher's key for update lists. It is made anew at each start, and clients are told its public half. */
export class SigningKey {
  private readonly secret: KeyObject;
  /** SPKI in base64: the client's setting. */
  readonly published: string;

  constructor() {
    const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' });
    this.secret = privateKey;
    this.published = publicKey.export({ type: 'spki', format: 'der' }).toString('base64');
  }

  sign(text: string): string {
    return createSign('SHA256').update(text).sign({ key: this.secret, dsaEncoding: 'ieee-p1363' }, 'base64');
  }
}
