/*
 * Checks how a recovery copy is merged into a note, and which contents can be edited at all.
 * `noteOf` makes a paragraph of each letter, so `'ab'` is a note of two blocks and the table reads
 * as lists of blocks.
 */
import { doc, node, paragraph } from '@shared/content/testing/documents'
import { expect, it } from 'vitest'
import { mergeRecoveryCopyIntoNote, toNoteDocument } from './note-document'

const noteOf = (letters: string, attrs?: Record<string, unknown>) =>
  doc(...[...letters].map(letter => ({ ...paragraph(letter), ...(attrs && { attrs }) })))

// Blocks are matched one for one: `'cab'` into `'ab'` adds only `c`, at the end, and `'aa'` into
// `'a'` adds the second `a`.
it.each([
  ['ab', 'ab', { kind: 'alreadyPresent' }],
  ['ab', 'a', { kind: 'onlyRemovesOrReorders' }],
  ['ab', 'ba', { kind: 'onlyRemovesOrReorders' }],
  ['ab', 'cab', { kind: 'append', document: noteOf('abc') }],
  ['a', 'aa', { kind: 'append', document: noteOf('aa') }],
])('merges into %s the recovery copy %s', (current, copy, merge) => {
  expect(mergeRecoveryCopyIntoNote(noteOf(current), noteOf(copy))).toEqual(merge)
})

it('does not take the attributes that an editor adds for new text', () => {
  const copy = noteOf('ab', { blockId: 'x', textAlign: null })
  expect(mergeRecoveryCopyIntoNote(noteOf('ab'), copy).kind).toBe('alreadyPresent')
})

it('edits old plain text, but not a document with nodes that it does not know', () => {
  expect(toNoteDocument('Old')).toEqual(doc(paragraph('Old')))
  expect(toNoteDocument(doc(node('hologram')))).toBeNull()
})
