/**
 * A button that is disabled while it works loses the focus. This gives it back when the button is ready
 * again, unless the writer has gone elsewhere.
 */
export function keepDisabledFocus(root: Node): void {
  let waiting: Element | null = null
  const observer = new MutationObserver(changes => {
    for (const { target } of changes) {
      if (!(target instanceof HTMLButtonElement)) continue
      // The browser moves the focus only when it renders, after this.
      if (target.disabled && target === document.activeElement) waiting = target
      else if (!target.disabled && target === waiting) {
        waiting = null
        if (document.activeElement === document.body) target.focus({ preventScroll: true })
      }
    }
  })
  observer.observe(root, { subtree: true, attributeFilter: ['disabled'] })
}
