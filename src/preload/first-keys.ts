/** Keeps the keys that are pressed before the page's own scripts run, and returns the function that hands them over. */
export function keepFirstKeys(): () => readonly KeyboardEvent[] {
  const pressed: KeyboardEvent[] = []
  const over = new AbortController()
  window.addEventListener('keydown', event => pressed.push(event), {
    capture: true,
    signal: over.signal,
  })
  // the scripts have run by then, whether or not they asked
  window.addEventListener('DOMContentLoaded', () => over.abort(), { once: true })
  return () => pressed.splice(0)
}
