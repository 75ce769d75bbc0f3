let hasLeftPage = false

const isInPage = (element: Element | null) =>
  element === document.body || element?.closest('main, [data-typed-ahead]') != null

/** Letters don't count: they are meant for the text that is about to appear. */
function notePress(event: Event) {
  const isTyping =
    event instanceof KeyboardEvent &&
    (event.key.length === 1 || event.key === 'Shift' || event.repeat)
  if (!isTyping && event.target instanceof Element && !isInPage(event.target)) hasLeftPage = true
}

for (const type of ['keydown', 'pointerdown']) window.addEventListener(type, notePress, true)

/** What the writer pressed until now led to this page. */
export function notePageOpened(): void {
  hasLeftPage = false
}

/** Whether the writer has gone to the tree, a menu or a dialog while the page was still loading. */
export const isWriterElsewhere = () => hasLeftPage && !isInPage(document.activeElement)
