const decodeBase64 = (base64: string) => Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));

/** Whether a text was signed with the private key that belongs to `key` (ECDSA, P-256 and SHA-256). */
export async function isSigned(text: string, signature: string, key: string): Promise<boolean> {
  const algorithm = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' };
  const publicKey = await crypto.subtle.importKey('spki', decodeBase64(key), algorithm, false, ['verify']);
  return crypto.subtle.verify(algorithm, publicKey, decodeBase64(signature), new TextEncoder().encode(text));
}
