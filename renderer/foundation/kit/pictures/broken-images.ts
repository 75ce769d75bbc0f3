import './broken-images.css'

/**
 * Shows an icon for images that can't be loaded, instead of the browser's. Where there is room for text, the
 * component explains the error itself.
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
