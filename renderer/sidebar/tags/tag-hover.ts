/** Dims the rows that lack a tag; `null` ends that. Set on the DOM, so that no row renders again. */
export function setSidebarTagHover(projectId: number, tagId: number | null): void {
  const root = document.querySelector(`[data-sidebar-tag-hover-root="${projectId}"]`)
  if (!root || root.getAttribute('data-sidebar-tag-hover') === (tagId && String(tagId))) return
  for (const row of root.querySelectorAll('[data-sidebar-tag-match]')) {
    row.removeAttribute('data-sidebar-tag-match')
  }
  if (tagId === null) {
    root.removeAttribute('data-sidebar-tag-hover')
    return
  }
  for (const row of root.querySelectorAll(`[data-sidebar-tag-ids~="${tagId}"]`)) {
    row.setAttribute('data-sidebar-tag-match', '')
  }
  root.setAttribute('data-sidebar-tag-hover', String(tagId))
}
