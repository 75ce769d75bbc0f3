/** Where the page begins, after everything that stands around it. */
export const MAIN_CONTENT_ID = 'main-content'

/** Leaves alone a focus that something on the page has taken already. Of two pages it is the active one. */
export function focusMainContent(): void {
  const main = document.getElementById(MAIN_CONTENT_ID)
  if (!main || main.contains(document.activeElement)) return
  const pane = main.querySelector<HTMLElement>('.pane[data-active]')
  ;(pane ?? main).focus()
}
