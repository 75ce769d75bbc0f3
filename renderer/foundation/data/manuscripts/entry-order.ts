import type { ManuscriptDetail } from '@shared/manuscript/records'
import { MANUSCRIPT_SECTION_KINDS } from '@shared/manuscript/vocabulary'

export type EntryOrder = readonly { readonly id: number; readonly sectionId: number }[]

/** Beside an entry, or without one at the end of the section. */
export type EntryPlace = {
  readonly sectionId: number
  readonly placement?: { readonly entryId: number; readonly side: 'before' | 'after' }
}

/** The order of all entries, the unlisted running texts among them, once one of them has moved. */
export function planManuscriptEntryMove(
  { entries, sections }: Pick<ManuscriptDetail, 'entries' | 'sections'>,
  movingId: number,
  { sectionId, placement }: EntryPlace,
): EntryOrder | undefined {
  const order = MANUSCRIPT_SECTION_KINDS.flatMap(kind => {
    const section = sections.find(each => each.kind === kind)
    if (!section) return []
    const ids = entries
      .filter(entry => entry.sectionKind === kind && entry.id !== movingId)
      .map(({ id }) => id)
    if (section.id === sectionId) {
      const at = placement ? ids.indexOf(placement.entryId) : -1
      ids.splice(at < 0 ? ids.length : at + Number(placement?.side === 'after'), 0, movingId)
    }
    return ids.map(id => ({ id, sectionId: section.id }))
  })
  return order.length === entries.length ? order : undefined
}

/** The record as it will be stored; unchanged when the order is not one of its entries. */
export function withEntryOrder(manuscript: ManuscriptDetail, order: EntryOrder): ManuscriptDetail {
  const unplaced = new Map(manuscript.entries.map(entry => [entry.id, entry]))
  if (order.some(({ id }) => !unplaced.has(id))) return manuscript
  const counts = new Map<number, number>()
  const placed = order.map(({ id, sectionId }) => {
    const entry = unplaced.get(id)!
    unplaced.delete(id)
    const position = (counts.get(sectionId) ?? 0) + 1
    counts.set(sectionId, position)
    const sectionKind =
      manuscript.sections.find(section => section.id === sectionId)?.kind ?? entry.sectionKind
    return { ...entry, sectionId, sectionKind, position }
  })
  return { ...manuscript, entries: [...placed, ...unplaced.values()] }
}
