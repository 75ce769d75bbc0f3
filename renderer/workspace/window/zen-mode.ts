import { parseEntityPath } from '@shared/content/entity-path'
import { useLocation } from '@tanstack/react-router'
import { useAtomValue } from 'jotai'
import { bookAtom } from '../book-atom'

/** Whether a book is written in without anything around the page. */
export const zenModeAtom = bookAtom('zenMode', false)

/** Whether zen mode shows. It is set for a project, but only segments have the button to end it. */
export function useIsZenShown(): boolean {
  const isWanted = useAtomValue(zenModeAtom)
  return useLocation({
    select: ({ pathname }) => isWanted && parseEntityPath(pathname)?.type === 'segment',
  })
}
