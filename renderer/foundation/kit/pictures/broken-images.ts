import './broken-images.css'

/**
 * An image that can't be loaded shows a quiet sign in place of the browser's. Where there is room for words,
 * the component itself says what has happened.
 */
export function markBrokenImages(): void {
  for (const type of ['load', 'error'] as const) {
    // neither event bubbles
    document.addEventListener(
      type,
      ({ target }) => {
        if (target instanceof HTMLImageElement)
          target.toggleAttribute('data-broken', type === 'error')
      },
      { capture: true },
    )
  }
}
