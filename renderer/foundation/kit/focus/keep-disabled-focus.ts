/**
 * A button loses the focus when it is disabled during an action. This restores it when the button is enabled again,
 * unless the writer has focused something else. Until then the dialog around it has the focus: otherwise a menu that
 * is still fading out would focus its trigger behind the dialog.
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
