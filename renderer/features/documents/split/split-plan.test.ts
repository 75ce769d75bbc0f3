// @vitest-environment happy-dom
import { linesOf, openEditor, paragraph, textNode } from '@pages/editor/testing/open-editor'
import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import type { Editor } from '@tiptap/core'
import { EditorState, TextSelection } from '@tiptap/pm/state'
import { expect, test } from 'vitest'
import { planSplit, type SplitPlan, takeSelection } from './split-plan'

const title: RichContentNode = { type: 'entityHeading', content: [textNode('Tides')] }

/** Selects what stands between the bars, or puts the caret at the only one. */
function openMarked(...blocks: string[]): Editor {
  const editor = openEditor([title, ...blocks.map(text => paragraph(text))])
  const bars: number[] = []
  editor.state.doc.descendants((node, position) => {
    for (const { index } of node.text?.matchAll(/\|/g) ?? []) {
      bars.push(position + index - bars.length)
    }
  })
  const [from = 0, to = from] = bars
  editor.commands.command(({ tr }) => {
    for (const at of [...bars].reverse())
      tr.delete(at + bars.indexOf(at), at + bars.indexOf(at) + 1)
    return true
  })
  editor.commands.setTextSelection({ from, to })
  return editor
}

const wordsOf = (document: RichContentNode | undefined) =>
  document?.content?.map(block =>
    ((block as RichContentNode).content ?? [])
      .map(node => {
        const { type, text, attrs } = node as RichContentNode & { text?: string }
        return type === 'entityMention' ? `@${getEntityMentionLabel(attrs ?? {})}` : text
      })
      .join(''),
  )

test.each([
  [
    ['One. |Two.', 'Three.'],
    ['Tides', 'One. '],
    ['Two.', 'Three.'],
  ],
  [['One.| Two.'], ['Tides', 'One. '], ['Two.']],
  [['One.|', 'Two.'], ['Tides', 'One.'], ['Two.']],
  [['One.', '|Two.'], ['Tides', 'One.'], ['Two.']],
  [['|One.'], ['Tides', ''], ['One.']],
  [['One. T|wo.'], ['Tides', 'One. '], ['Two.']],
  [['One.', '“T|wo.'], ['Tides', 'One.'], ['“Two.']],
  [['One|.', 'Two.'], ['Tides', 'One.'], ['Two.']],
  [['Un.', '— D|eux.'], ['Tides', 'Un.'], ['— Deux.']],
  [['Un. « D|eux ! »'], ['Tides', 'Un. '], ['« Deux ! »']],
  [['»Eins.« Z|wei.'], ['Tides', '»Eins.« '], ['Zwei.']],
  [['Eins| »Zwei«'], ['Tides', 'Eins '], ['»Zwei«']],
  [['一。二|三。'], ['Tides', '一。'], ['二三。']],
])('behind the caret in %j', (blocks, left, right) => {
  const editor = openMarked(...blocks)
  const before = linesOf(editor)
  const plan = planSplit(editor.state) as SplitPlan
  expect(wordsOf(plan.leftDescription)).toEqual(left)
  expect(wordsOf(plan.rightDescription)).toEqual(right)
  expect(plan.restDescription).toBeUndefined()
  expect(linesOf(editor)).toEqual(before)
})

test.each([
  [['One. |Two.| Three.'], ['Tides', 'One. '], ['Two.'], ['Three.']],
  [['One.| Two. |Three.'], ['Tides', 'One. '], ['Two.'], ['Three.']],
  [['One.', '|Two.', 'Three.|', 'Four.'], ['Tides', 'One.'], ['Two.', 'Three.'], ['Four.']],
  [['One.', '|Two.', '|Three.', 'Four.'], ['Tides', 'One.'], ['Two.'], ['Three.', 'Four.']],
  [['|One.|', 'Two.'], ['Tides', ''], ['One.'], ['Two.']],
  [['One.', '|Two.|', ''], ['Tides', 'One.'], ['Two.', ''], undefined],
  [['One.', '“T|wo.', 'Three|.”', 'Four.'], ['Tides', 'One.'], ['“Two.', 'Three.”'], ['Four.']],
  [['One. T|wo. Th|ree. Four.'], ['Tides', 'One. '], ['Two. Three.'], ['Four.']],
  [['„Eins|.“', 'Zwei|.“ Drei.'], ['Tides', '„Eins.“'], ['Zwei.“'], ['Drei.']],
  [['Un.', '|« Deux| ? »', 'Trois.'], ['Tides', 'Un.'], ['« Deux ? »'], ['Trois.']],
  [['一。|二。|“三”'], ['Tides', '一。'], ['二。'], ['“三”']],
  [['One—|two—|three.'], ['Tides', 'One—'], ['two—'], ['three.']],
])('before and after the selection in %j', (blocks, left, right, rest) => {
  const plan = planSplit(openMarked(...blocks).state) as SplitPlan
  const texts = [plan.leftDescription, plan.rightDescription, plan.restDescription]
  expect(texts.map(wordsOf)).toEqual([left, right, rest])
})

test.each([
  [['One. |Two.| Three.'], 'Low water', ['Two.'], ['Tides', 'One. @Low water Three.']],
  [['One.| Two. |Three.'], 'Low water', ['Two.'], ['Tides', 'One. @Low water Three.']],
  [
    ['One.', '|Two.', 'Three.|', 'Four.'],
    ' ',
    ['Two.', 'Three.'],
    ['Tides', 'One.', '@New Segment', 'Four.'],
  ],
])('with a mention in its place, when a concept holds %j', (blocks, name, right, source) => {
  const plan = takeSelection(openMarked(...blocks).state, name) as SplitPlan
  expect(wordsOf(plan.rightDescription)).toEqual(right)
  expect(wordsOf(plan.leftDescription)).toEqual(source)
})

test.each([
  [['One.|'], 'misplacedCursor'],
  [['One.|', ''], 'nothingToMove'],
  [['|  |One.'], 'nothingToMove'],
])('not at all in %j', (blocks, problem) => {
  expect(planSplit(openMarked(...blocks).state)).toEqual({
    problem: `editor.splitSegment.${problem}`,
  })
})

test('the title stays where it is when everything is selected', () => {
  const editor = openMarked('One.', 'Two.')
  editor.commands.selectAll()
  const plan = planSplit(editor.state) as SplitPlan
  expect(wordsOf(plan.rightDescription)).toEqual(['One.', 'Two.'])
  expect(wordsOf(plan.leftDescription)).toEqual(['Tides'])
})

test('only the first part of a paragraph begins with its drop cap', () => {
  const { state } = openEditor([title, paragraph('One. Two. Three.', { dropCapLines: 2 })])
  const start = state.doc.firstChild!.nodeSize + 1
  const selection = TextSelection.create(state.doc, start + 5, start + 9)
  const plan = planSplit(state.apply(state.tr.setSelection(selection))) as SplitPlan
  const texts = [plan.leftDescription, plan.rightDescription, plan.restDescription]
  expect(texts.map(text => text?.content?.at(-1)?.attrs?.dropCapLines)).toEqual([2, null, null])
})

test.each([
  ['blockquote', paragraph],
  ['orderedList', (text: string) => ({ type: 'listItem', content: [paragraph(text)] })],
])('both halves of a %s are one, without an empty line', (type, part) => {
  const content = ['One.', 'Two.', 'Three.'].map(text => part(text))
  const { state } = openEditor([title, { type, content }])
  let caret = 0
  state.doc.descendants(({ text }, position) => {
    if (text === 'Two.') caret = position
  })
  const selection = TextSelection.create(state.doc, caret)
  const plan = planSplit(state.apply(state.tr.setSelection(selection))) as SplitPlan
  const halves = [plan.leftDescription, plan.rightDescription].map(({ content }) => content?.at(-1))
  expect(halves).toMatchObject([
    { type, content: [part('One.')] },
    { type, content: [part('Two.'), part('Three.')] },
  ])
})

test.each([
  [2, 3, ['One.[1]|a', 'Two.[2][3]|Three.|b|c']],
  [2, 2, ['One.[1]|a', 'Two.[2][3]|b|c', 'Three.']],
  [3, 3, ['One.[1]|Two.[2][3]|a|b|c', 'Three.']],
  [4, 6, ['One.[1]|Two.[2][3]|Three.', 'a|b|c']],
])(
  'notes go with the words that refer to them, not with others: blocks %i to %i',
  (first, last, parts) => {
    const item = (text: string) => ({ type: 'listItem', content: [paragraph(text)] })
    const noted = (text: string, numbers: string) => ({
      type: 'paragraph',
      content: [textNode(text), { ...textNode(numbers), marks: [{ type: 'superscript' }] }],
    })
    const notes = { type: 'orderedList', content: ['a', 'b', 'c'].map(item) }
    const { doc } = openEditor([
      title,
      noted('One.', '[1]'),
      noted('Two.', '[2][3]'),
      'Three.',
      notes,
    ]).state
    const places: [number, number][] = []
    doc.descendants((node, at) => {
      if (node.isTextblock) places.push([at + 1, at + 1 + node.content.size])
    })
    const selection = TextSelection.create(doc, places[first]![0], places[last]![1])
    const plan = planSplit(EditorState.create({ doc, selection })) as SplitPlan
    const texts = [plan.leftDescription, plan.rightDescription, plan.restDescription]
    const linesIn = (text: RichContentNode) =>
      richContentToPlainText(text, 'asWritten', { blockSeparator: '|' })
    expect(texts.flatMap(text => (text ? linesIn(text) : []))).toEqual(parts)
  },
)

test('wherever a text comes apart, its parts can be stored and hold each letter once, in order', () => {
  const within = (type: string, ...content: RichContentNode[]) => ({ type, content })
  const item = (text: string, ...more: RichContentNode[]) =>
    within('listItem', paragraph(text), ...more)
  const row = (...texts: string[]) =>
    within('tableRow', ...texts.map(text => within('tableCell', paragraph(text))))
  const { doc } = openEditor([
    title,
    'ab',
    within('bulletList', item('cd', within('orderedList', item('ef'))), item('g')),
    within('blockquote', paragraph('hi')),
    within('table', row('jk', 'l'), row('m', 'no')),
    within(
      'details',
      within('detailsSummary', textNode('pq')),
      within('detailsContent', paragraph('rs')),
    ),
    within('codeBlock', textNode('tu')),
    'vw',
  ]).state
  const places: number[] = []
  for (let at = 0; at < doc.content.size; at += 1) {
    if (doc.resolve(at).parent.isTextblock) places.push(at)
  }
  const lettersOf = (half: RichContentNode) => parseRichContent(half).textContent
  for (const from of places) {
    for (const to of places.filter(place => place >= from)) {
      const selection = TextSelection.create(doc, from, to)
      const plan = planSplit(EditorState.create({ doc, selection }))
      if ('problem' in plan) continue
      const { leftDescription, rightDescription, restDescription } = plan
      const parts = [
        leftDescription,
        rightDescription,
        ...(restDescription ? [restDescription] : []),
      ]
      expect.soft(parts.map(lettersOf).join(''), `${from} to ${to}`).toBe(doc.textContent)
      expect(lettersOf(plan.leftDescription)).toMatch(/^Tides/)
    }
  }
})

test('not at all in a summary, which a mention would break off from its fold', () => {
  const parts = [
    { type: 'detailsSummary', content: [textNode('Low water')] },
    { type: 'detailsContent', content: [paragraph('Rain')] },
  ]
  const { state } = openEditor([title, { type: 'details', content: parts }])
  const pos = state.doc.firstChild!.nodeSize + 2
  const words = state.tr.setSelection(TextSelection.create(state.doc, pos, pos + 3))
  expect(takeSelection(state.apply(words))).toEqual({ problem: 'editor.splitSegment.notCut' })
})
