import { names } from 'virtual:icons/pickable'
import { storedIconName } from '../icon-names'
import { createIconSearch } from './icon-search'

const searchIcons = createIconSearch(names.map(storedIconName))

/** A search takes up to a second, so only the latest query is run. */
let latest = ''

addEventListener('message', ({ data: query }: MessageEvent<string>) => {
  latest = query
  setTimeout(() => {
    if (query === latest) postMessage({ query, found: searchIcons(query) })
  })
})
