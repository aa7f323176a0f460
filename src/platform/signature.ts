const bytes = (base64: string) => Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));

/** Whether a text was signed with the private key that belongs to `key` (ECDSA, P-256 and SHA-256). */
export async function isSigned(text: string, signature: string, key: string): Promise<boolean> {
  const kind = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' };
  const known = await crypto.subtle.importKey('spki', bytes(key), kind, false, ['verify']);
  return crypto.subtle.verify(kind, known, bytes(signature), new TextEncoder().encode(text));
}
