/** An address as one reads it. A file's name may hold a "%" of its own. */
export function decodeAddress(address: string): string {
  try {
    return decodeURIComponent(address)
  } catch {
    return address
  }
}
