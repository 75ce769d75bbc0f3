/** Calls back for the next Escape, which then does nothing else. Returns a function that ends this. */
export function onNextEscape(cancel: () => void): () => void {
  const listener = new AbortController()
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Escape') return
    event.stopPropagation()
    listener.abort()
    cancel()
  }
  window.addEventListener('keydown', onKeyDown, { capture: true, signal: listener.signal })
  return () => listener.abort()
}

/** For what has to be prepared before a dialog opens. Resolves to undefined if Escape was pressed by then. */
export async function unlessEscaped<Result>(preparing: Promise<Result>) {
  let isCancelled = false
  const stopListening = onNextEscape(() => {
    isCancelled = true
  })
  const result = await preparing.finally(stopListening)
  return isCancelled ? undefined : result
}
