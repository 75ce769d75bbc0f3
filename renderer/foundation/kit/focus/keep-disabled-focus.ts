/**
 * A button that is disabled while it works loses the focus. This gives it back when the button is ready
 * again, unless the writer has gone elsewhere. Meanwhile the dialog of the button has it: a menu that still
 * fades takes it to its own button behind the dialog when nothing has it.
 */
export function keepDisabledFocus(root: Node): void {
  let waiting: Element | null = null
  const observer = new MutationObserver(changes => {
    for (const { target } of changes) {
      if (!(target instanceof HTMLButtonElement)) continue
      const dialog = target.closest<HTMLElement>('.dialog')
      // The browser moves the focus only when it renders, after this.
      if (target.disabled && target === document.activeElement) {
        waiting = target
        dialog?.focus({ preventScroll: true })
      } else if (!target.disabled && target === waiting) {
        waiting = null
        const isLeft = [document.body, dialog].includes(document.activeElement as HTMLElement)
        if (isLeft) target.focus({ preventScroll: true })
      }
    }
  })
  observer.observe(root, { subtree: true, attributeFilter: ['disabled'] })
}
