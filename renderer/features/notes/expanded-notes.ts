import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { useAtom } from 'jotai'

const atoms = new Map<number, ReturnType<typeof storedAtom<number[]>>>()

/** The ids of a project's notes whose cards are expanded. */
export function expandedNotesAtomFamily(projectId: number) {
  const atom =
    atoms.get(projectId) ?? storedAtom(`notes-expanded:project:${projectId}`, [] as number[])
  atoms.set(projectId, atom)
  return atom
}

export function useNoteExpanded(projectId: number, noteId: number) {
  const [ids, setIds] = useAtom(expandedNotesAtomFamily(projectId))
  const setExpanded = (isExpanded: boolean) =>
    setIds(known => [...known.filter(id => id !== noteId), ...(isExpanded ? [noteId] : [])])
  return [ids.includes(noteId), setExpanded] as const
}
