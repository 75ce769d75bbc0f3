import type { Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { readOwner } from '@main/db/owner-row'
import { deserialize } from '@shared/content/rich-content'
import { noteEditorAnchorsTable as anchors } from '@shared/db/schemas/note'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { anchorMarksIn, isMarkOfAnchor } from '@shared/planning/anchor-marks'
import { and, eq } from 'drizzle-orm'
import { moveAnchor } from './move-anchor'

type Anchor = typeof anchors.$inferSelect

/** Where passages have come while the text that they leave was still to be saved, by anchor. */
const arrivals = new Map<number, DocumentOwner>()

/**
 * A note goes along with its passage into another document, whichever of the two is saved first. Call it
 * when the new text is written; `before` is the one that it has replaced. True when notes were moved.
 */
export function followPassages(
  transaction: Transaction,
  projectId: number,
  owner: DocumentOwner,
  before: string | null,
  after: string | null,
): boolean {
  if (before === after || signatureOf(before) === signatureOf(after)) return false
  const [marksBefore, marksAfter] = [marksOf(before), marksOf(after)]
  const notes = [...marksBefore, ...marksAfter].map(({ noteId }) => Number(noteId))
  const changed = transaction
    .select()
    .from(anchors)
    .where(and(eq(anchors.project_id, projectId), isOneOf(anchors.note_id, notes)))
    .all()
    .filter(anchor => holds(marksBefore, anchor) !== holds(marksAfter, anchor))
  const moves = changed.map(anchor => {
    const home = { type: anchor.owner_type, id: anchor.owner_id }
    const isHome = home.type === owner.type && home.id === owner.id
    const goal = isHome ? arrivals.get(anchor.id) : owner
    if (!isHome && holds(marksAfter, anchor)) arrivals.set(anchor.id, owner)
    // other copies of a text keep its marks: only words that have come from elsewhere take their note along
    const hasMoved =
      goal && !isPinnedIn(transaction, home, anchor) && isPinnedIn(transaction, goal, anchor)
    if (hasMoved) moveAnchor(transaction, anchor, goal)
    return hasMoved
  })
  return moves.includes(true)
}

/** The marks alone, in their order: most saves change none, and a long text takes its time to parse. */
const signatureOf = (text: string | null) =>
  text?.includes('"noteAnchor"') ? text.match(/"(?:noteId|anchorId)":(?:\d+|null)/g)?.join() : ''

const marksOf = (text: string | null) => anchorMarksIn(deserialize(text))

const holds = (marks: ReturnType<typeof marksOf>, anchor: Anchor) =>
  marks.some(mark => isMarkOfAnchor(mark, anchor))

const isPinnedIn = (transaction: Transaction, owner: DocumentOwner, anchor: Anchor) =>
  holds(marksOf(readOwner(transaction, owner)?.description ?? null), anchor)
