import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { useAtom } from 'jotai'

export const READER_MODES = ['scroll', 'page'] as const

/** `page` is the one shown in page mode; a cover is page 0. */
export type ManuscriptReaderState = {
  readonly mode: (typeof READER_MODES)[number]
  readonly page: number
}

const readerStatesAtom = storedAtom<Readonly<Record<number, ManuscriptReaderState>>>(
  'manuscriptReaderState',
  {},
)

export function useReaderState(manuscriptId: number) {
  const [states, setStates] = useAtom(readerStatesAtom)
  const state = states[manuscriptId] ?? { mode: 'scroll', page: 0 }
  const change = (to: Partial<ManuscriptReaderState>) =>
    setStates({ ...states, [manuscriptId]: { ...state, ...to } })
  return [state, change] as const
}
