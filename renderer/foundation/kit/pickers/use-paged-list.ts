import { useState } from 'react'

/** Shows a list page by page. Another key, such as another search, begins at the first page again. */
export function usePagedList<Item>(items: readonly Item[], pageSize: number, key: string) {
  const [asked, setAsked] = useState({ key, count: pageSize })
  const count = asked.key === key ? asked.count : pageSize
  return {
    visible: items.slice(0, count),
    remaining: Math.max(0, items.length - count),
    showMore: () => setAsked({ key, count: count + pageSize }),
  }
}
