// @vitest-environment happy-dom
import { openEditor, textNode } from '@pages/editor/testing/open-editor'
import { expect, it } from 'vitest'
import { type Column, fitSnippetText, wrapSnippet } from './drawing/wrap-snippet'
import {
  extractSnippetRichText,
  limitSnippetText,
  plainParagraphs,
  snippetPlainText,
} from './snippet-text'

/** Ten letters wide. */
const column: Column = { width: 10, measure: ({ text }) => text.replaceAll('\u200b', '').length }
const hyphenate = (word: string) => word.replace('lighthouse', 'light\u00adhouse')

it.each([
  ['the lighthouse\n\nat night', undefined, 'the|lighthouse¶|at night¶'],
  ['the lighthouse', hyphenate, 'the light-|house¶'],
  ['a mmmmmmmmmmmm b', undefined, 'a|mmmmmmmmmmmm|b¶'],
  ['a mmmmmmmmmmmm b', hyphenate, 'a|mmmmmmmmmm|mm b¶'],
  ['李雷打开了窗户。门口站着一个男人。', undefined, '李雷打开了窗户。门口|站着一个男人。¶'],
  ['他对 Lin Wu 说', undefined, '他对 Lin Wu|说¶'],
  ['אמר Lin Wu לה כן', undefined, 'Lin Wu אמר|כן לה¶'],
])('breaks %j into lines', (text, hyphenate, expected) => {
  const lines = wrapSnippet(plainParagraphs(text), { ...column, hyphenate }).map(
    ({ words, endsParagraph }) =>
      words
        .map(word => word.map(run => run.text).join(''))
        .join(' ')
        .replaceAll(/\u200b ?/g, '') + (endsParagraph ? '¶' : ''),
  )
  expect(lines.join('|')).toBe(expected)
})

it.each([
  [1, 51],
  [8, 49],
  [9, 43],
  [200, 8],
])('sets %i paragraphs on a square at %i px', (count, fontSize) => {
  const lines = Array.from({ length: count }, () => ({
    words: [],
    endsParagraph: true,
    isRightToLeft: false,
  }))
  expect(fitSnippetText({ width: 1254, height: 1254 }, () => lines).fontSize).toBe(fontSize)
})

it('keeps forty lines and a thousand characters', () => {
  expect(limitSnippetText('a\r\n'.repeat(45))).toBe(Array(40).fill('a').join('\n'))
  expect(limitSnippetText(`${'a'.repeat(999)}😀`)).toHaveLength(999)
})

it('takes the selected words with their styles, mentions by name, and list items apart', () => {
  const item = (text: string) => ({
    type: 'listItem',
    content: [{ type: 'paragraph', content: [textNode(text)] }],
  })
  const mention = {
    type: 'entityMention',
    attrs: { entityType: 'concept', entityId: 1, labelSnapshot: 'Anna' },
  }
  const { doc } = openEditor([
    {
      type: 'paragraph',
      content: [{ ...textNode('So said '), marks: [{ type: 'italic' }] }, mention],
    },
    '',
    { type: 'bulletList', content: [item('one'), item('two more')] },
  ]).state
  const paragraphs = extractSnippetRichText(doc, 4, 26)
  expect(snippetPlainText(paragraphs)).toBe('said Anna\n\none\n\ntwo')
  expect(paragraphs[0]?.[0]?.style).toEqual({ italic: true })
})
