/** Where a dragged tab lands: behind the tab it is dropped on when it comes from the left, else before. */
export function dropOnTab(
  ids: readonly number[],
  dragged: number,
  target: number,
): readonly number[] {
  const to = ids.indexOf(target)
  const rest = ids.filter(id => id !== dragged)
  if (to < 0 || rest.length === ids.length) return ids
  return [...rest.slice(0, to), dragged, ...rest.slice(to)]
}
