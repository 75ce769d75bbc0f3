const DOUBLE_CLICK_MS = 1000

/**
 * The second click of a double click can ask again before its button is disabled, and the system would show
 * two dialogs. Later a second one opens all the same: the first may lie behind the window.
 */
export function createChooser() {
  const openSince = new Map<string, number>()
  return async <Choice>(title: string, dismissed: Choice, choose: () => Promise<Choice>) => {
    const since = openSince.get(title) ?? Number.NEGATIVE_INFINITY
    if (performance.now() - since < DOUBLE_CLICK_MS) return dismissed
    openSince.set(title, performance.now())
    try {
      return await choose()
    } finally {
      openSince.delete(title)
    }
  }
}
