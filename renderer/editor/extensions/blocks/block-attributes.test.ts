// @vitest-environment happy-dom
import { Transform } from '@tiptap/pm/transform'
import { expect, test } from 'vitest'
import { linesOf, openEditor, paragraph } from '../../testing/open-editor'
import { markProgramEdit } from '../program-edit'
import { setBlockAttributes } from './block-attributes'

test('any choice of blocks changes as it would one by one, and is taken back whole', () => {
  const quote = { type: 'blockquote', content: [paragraph('b'), paragraph('')] }
  const { doc } = openEditor(['a', quote, { type: 'horizontalRule' }, 'c']).state
  const positions: number[] = []
  doc.descendants(({ isBlock }, position) => void (isBlock && positions.push(position)))
  // Each bit of `choice` stands for one block: 5 is binary 101 and picks the first and the third.
  // Counting starts at 1, since an empty choice adds no step and `steps[0]` would be missing.
  for (let choice = 1; choice < 2 ** positions.length; choice += 1) {
    const chosen = positions.filter((_, at) => choice & (1 << at))
    const oneByOne = new Transform(doc)
    for (const at of chosen) oneByOne.setNodeAttribute(at, 'blockId', `at-${at}`)
    const atOnce = new Transform(doc)
    setBlockAttributes(atOnce, new Map(chosen.map(at => [at, { blockId: `at-${at}` }])))
    expect(atOnce.doc.toJSON()).toEqual(oneByOne.doc.toJSON())
    // The inverse reads the former values from the document it is given, so that must be the one
    // before the step.
    expect(atOnce.step(atOnce.steps[0]!.invert(doc)).doc.toJSON()).toEqual(doc.toJSON())
  }
})

test('undo finds the blocks again after other text has come in among them', () => {
  const editor = openEditor([paragraph('a', { textAlign: 'right' }), 'b', 'c'])
  editor.chain().selectAll().setTextAlign('center').run()
  const incoming = editor.schema.nodeFromJSON(paragraph('new', { textAlign: 'justify' }))
  const { tr } = editor.state
  // Takes the place of "b", at 3 to 6, and moves "c" from 6 to 8. Kept out of the history, so that
  // undo takes back the alignment and not this text.
  editor.view.dispatch(
    markProgramEdit(tr.replaceWith(3, 6, incoming)).setMeta('addToHistory', false),
  )
  editor.commands.undo()
  expect(linesOf(editor)).toEqual(['a', 'new', 'c'])
  const alignments = editor.state.doc.content.content.map(({ attrs }) => attrs.textAlign)
  expect(alignments).toEqual(['right', 'justify', null])
})
