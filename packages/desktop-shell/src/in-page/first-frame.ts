/**
 * A new window drops every key until it has shown a frame, and the browser holds a page's first frame back until there
 * is content, for half a second at most. So a page begins with a dot that nobody sees. One that is loaded anew hears
 * keys at once, and its window had better show the old picture meanwhile.
 */
export function showFirstFrameAtOnce(): void {
  const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  if (navigation?.type === 'reload') return
  const dot = document.createElement('span')
  dot.textContent = '.'
  dot.ariaHidden = 'true'
  dot.style = 'position: fixed; color: transparent'
  const parsing = new MutationObserver(() => {
    if (!document.body) return
    parsing.disconnect()
    document.body.append(dot)
  })
  parsing.observe(document, { childList: true, subtree: true })
  new PerformanceObserver(() => dot.remove()).observe({ type: 'paint' })
}
