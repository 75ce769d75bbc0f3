import type { RichContentNode } from '@shared/content/rich-content'
import { paragraph, text, withAttrs } from '@shared/content/testing/documents'
import { expect, test } from 'vitest'
import { applyParagraphSettings } from './paragraph-settings'

const spoken = text('Aye', { type: 'dialogueSpeaker' })
const name: RichContentNode = { type: 'entityMention', attrs: { labelSnapshot: 'Rook' } }

test.for([
  { content: [text('“'), spoken, text('.”')], initial: '“Aye' },
  { content: [text('“'), name, text('!”')], initial: '“Rook' },
  { content: [text('Aye'), spoken], initial: 'Aye' },
  { content: [text('“')], initial: '“' },
])('the first words below a drop cap are $initial', ({ content, initial }) => {
  const block = withAttrs({ dropCapLines: 3 }, { ...paragraph(''), content })
  const [set] = applyParagraphSettings([block], { paragraphIndent: 'none', textAlign: 'left' })
  expect(set!.content![0]!.text).toBe(initial)
})
