export const readTimeZone = () => new Intl.DateTimeFormat().resolvedOptions().timeZone

/**
 * Node asks the system for the time zone only once, and again after a change of `TZ`, even if there was
 * none. Under Windows it does not.
 */
export function readTimeZoneAgain(): string {
  if (process.env.TZ === undefined) delete process.env.TZ
  return readTimeZone()
}
