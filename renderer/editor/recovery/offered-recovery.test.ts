/*
 * Checks which unsaved copy is offered for an open document, and how its words are compared with
 * the stored text. The first table reduces each offer to a short string, so that a copy, a branch
 * and no offer at all can share one column. The later tables pass plain strings to `unsavedWords`,
 * which picks the text to show, and to `lacksWords`, which tells whether restoring would cost
 * stored words.
 */
import { expect, it } from 'vitest'
import { type EditorRecovery, lacksWords, offeredRecovery, unsavedWords } from './offered-recovery'

const branches = [
  { id: 1, name: 'Main', isPrimary: true },
  { id: 2, name: 'Darker ending', isPrimary: false },
]

const copy = (
  id: string,
  branchId: number | undefined,
  currentSession = false,
): EditorRecovery => ({
  id,
  branchId,
  currentSession,
  entityType: 'segment',
  entityId: 7,
  content: { type: 'doc' },
  wordCount: 3,
  savedAt: '2030-01-02T03:04:05.000Z',
  error: 'disk full',
})

const kept = copy('kept', 1)
const other = copy('other', 2)
const old = copy('old', undefined)
const live = copy('live', 1, true)

// Order matters in the lists: in the first row `other` comes first but lies on branch 2, so the
// search goes on to `kept`, and `old`, which would fit too, comes too late.
it.each([
  ['the newest of the branch that is open', [other, kept, old], null, false, 'kept'],
  ['a copy from before there were branches on the primary', [old], null, false, 'old'],
  ['no text of another branch, but where it lies', [other], null, false, 'on Darker ending'],
  ['the same from the other side', [kept], 2, false, 'on Main'],
  ['the text of another branch where that is open', [kept, other], 2, false, 'other'],
  ['nothing that the open editor holds itself', [live], null, true, 'nothing'],
  ['what this launch kept, once the page was loaded anew', [live], null, false, 'live'],
])('offers %s', (_what, copies, openBranchId, isEditedHere, expected) => {
  const offered = offeredRecovery({ copies, branches, openBranchId, isEditedHere })
  const found = offered?.kind === 'here' ? offered.copy.id : offered && `on ${offered.branch.name}`
  expect(found ?? 'nothing').toBe(expected)
})

it('pays no heed to branches for notes', () => {
  // With `branches` null every copy belongs here, even one that carries branch id 2.
  const view = { copies: [other], branches: null, openBranchId: null, isEditedHere: false }
  expect(offeredRecovery(view)).toEqual({ kind: 'here', copy: other })
})

// The cut falls on a word boundary: 'The fog came slow' matches for 17 characters, the last space
// up to there is at 12, so the result starts at 13 with 'slowly.'. The first sentence after the
// cut is kept even if the stored text has it elsewhere, hence the second 'Ann ran.'.
it.each([
  ['words at the end', 'The fog came. Rook rang.', 'The fog came.', 'Rook rang.'],
  ['the rest of a word', 'The fog came slowly.', 'The fog came slow', 'slowly.'],
  ['all of a text that was never stored', 'The fog came.', '', 'The fog came.'],
  [
    'words at the end of a text whose beginning was changed',
    'Fog came. Rook rang. Ann ran.',
    'Fog fell. Rook rang.',
    'came. Ann ran.',
  ],
  [
    'a sentence that stands in the text once more',
    'Ann ran. Rook rang. Ann ran.',
    'Ann ran. Rook rang.',
    'Ann ran.',
  ],
  ['nothing where words were only deleted', 'The fog', 'The fog came.', ''],
])('shows %s', (_what, kept, stored, expected) => {
  expect(unsavedWords(kept, stored)).toBe(expected)
})

// 'Fog came' equals no whole sentence of the kept text but is contained in it, so nothing would be
// lost.
it.each([
  ['what was written since', 'Fog came. Rook rang.', 'Fog came. Ann ran.', true],
  [
    'nothing where a sentence was lost',
    'Fog came. Rook rang. Ann ran.',
    'Fog came. Ann ran.',
    false,
  ],
  ['nothing where half a sentence was lost', 'Fog came slowly.', 'Fog came', false],
  ['nothing of an empty text', 'Fog came.', '', false],
])('tells that the kept text lacks %s', (_what, kept, stored, expected) => {
  expect(lacksWords(kept, stored)).toBe(expected)
})
