/** Where the page begins, after everything that stands around it. */
export const MAIN_CONTENT_ID = 'main-content'

/** Leaves alone a focus that something on the page has taken already. */
export function focusMainContent(): void {
  const main = document.getElementById(MAIN_CONTENT_ID)
  if (!main?.contains(document.activeElement)) main?.focus()
}
