/*
 * Holds the ids of expanded notes in one shared atom, from which `useNoteExpanded` gives a card
 * its own flag and setter.
 */
import { bookAtom } from '@pages/workspace/book-atom'
import { useAtom } from 'jotai'

/** The ids of the notes whose cards are expanded. */
export const expandedNotesAtom = bookAtom<readonly number[]>('notes-expanded', [])

export function useNoteExpanded(noteId: number) {
  const [ids, setIds] = useAtom(expandedNotesAtom)
  // Removes the id before adding it, so expanding a note twice leaves one entry.
  const setExpanded = (isExpanded: boolean) =>
    setIds(known => [...known.filter(id => id !== noteId), ...(isExpanded ? [noteId] : [])])
  return [ids.includes(noteId), setExpanded] as const
}
