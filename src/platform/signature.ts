const KEY = { name: 'ECDSA', namedCurve: 'P-256' }

/**
 * Verifies an ECDSA signature. A hot update is signed with its version code as the first line:
 *
 *     { echo 1724; cat package.zip; } | openssl dgst -sha256 -sign private.pem > package.zip.sig
 */
export async function isSigned(content: Blob, signature: Blob, publicKey = __UPDATE_PUBLIC_KEY__): Promise<boolean> {
  if (!publicKey) return false
  const bytes = Uint8Array.from(atob(publicKey.replace(/-----.*?-----|\s/g, '')), letter => letter.charCodeAt(0))
  const key = await crypto.subtle.importKey('spki', bytes, KEY, false, ['verify'])
  return crypto.subtle.verify(
    { name: 'ECDSA', hash: 'SHA-256' },
    key,
    toFixedLength(new Uint8Array(await signature.arrayBuffer())),
    await content.arrayBuffer(),
  )
}

/** Converts a DER signature, as OpenSSL writes it, to the two 32-byte numbers that Web Crypto expects. */
function toFixedLength(file: Uint8Array) {
  const fixed = new Uint8Array(64)
  let at = 2
  for (const end of [32, 64]) {
    const length = file[at + 1] ?? 0
    const number = file.subarray(at + 2, at + 2 + length).slice(-32)
    fixed.set(number, end - number.length)
    at += 2 + length
  }
  return fixed
}
