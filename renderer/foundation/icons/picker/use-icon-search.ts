import { names } from 'virtual:icons/pickable'
import { useEffect, useState } from 'react'
import { storedIconName } from '../icon-names'

/** Every icon that can be picked, by the names under which they are stored. */
export const pickableIcons: readonly string[] = names.map(storedIconName)

type Answer = { readonly query: string; readonly found: readonly string[] }

let worker: Worker | undefined

/** Started with the first search and kept: it holds the index of all names. */
const searchWorker = () => {
  worker ??= new Worker(new URL('./icon-search.worker.ts', import.meta.url), { type: 'module' })
  return worker
}

/** The icons that a query finds, the best first. Until they are known, those found last stay. */
export function useIconSearch(query: string): readonly string[] {
  const [answer, setAnswer] = useState<Answer>()
  const isBlank = query.trim() === ''
  useEffect(() => {
    if (isBlank) return
    const search = searchWorker()
    const receive = ({ data }: MessageEvent<Answer>) => data.query === query && setAnswer(data)
    search.addEventListener('message', receive)
    search.postMessage(query)
    return () => search.removeEventListener('message', receive)
  }, [query, isBlank])
  return isBlank ? pickableIcons : (answer?.found ?? pickableIcons)
}
