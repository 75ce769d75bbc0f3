// @vitest-environment happy-dom
import type { RichContentNode } from '@shared/content/rich-content'
import { computeTextInsights } from '@shared/prose/text-insights'
import type { Editor } from '@tiptap/core'
import { describe, expect, it, onTestFinished, vi } from 'vitest'
import { grammarMarks } from '../extensions/marked-ranges'
import { findFocusSentenceRange } from '../extensions/modes/focus-sentence-range'
import { linesOf, openEditor, textNode } from '../testing/open-editor'
import {
  applyGrammarSuggestion,
  checkGrammar,
  dismissGrammarIssue,
  findGrammarIssueAt,
} from './grammar/grammar-check'
import type { GrammarRequest } from './grammar/grammar-messages'
import { GrammarWorkerClient } from './grammar/grammar-worker-client'
import { buildProseHighlights, type ProseHighlightRequest } from './prose-highlights'
import { replaceText } from './replace-text'
import { wordsOf } from './spelling/misspelled-words'

const mention = (labelSnapshot: string) => ({
  type: 'entityMention',
  attrs: { entityType: 'concept', entityId: 1, labelSnapshot },
})

const textsOf = ({ state }: Editor, ranges: readonly { from: number; to: number }[]) =>
  ranges.map(({ from, to }) => state.doc.textBetween(from, to, '|', '@'))

function stopClock() {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
}

it('mends only the letters that differ, in a step of undo of its own', () => {
  const bold = { ...textNode('rec'), marks: [{ type: 'bold' }] }
  const editor = openEditor([{ type: 'paragraph', content: [bold, textNode('ieve')] }])
  editor.commands.insertContentAt(8, '!')
  replaceText(editor, 1, 'recieve', 'receive')
  expect(editor.getJSON().content[0]?.content).toEqual([bold, textNode('eive!')])
  editor.commands.undo()
  expect(linesOf(editor)).toEqual(['recieve!'])
})

describe('grammar', () => {
  /** Finds "a apple", and keeps the texts that it was given. */
  async function openChecked(...more: RichContentNode[]) {
    stopClock()
    const editor = openEditor([
      'I ate a apple.',
      { type: 'paragraph', content: [mention('Anna Bell'), textNode(' had a apple.')] },
      ...more,
    ])
    editor.mount(document.createElement('div'))
    const asked: string[] = []
    const lint = async (_: unknown, { block: { text } }: GrammarRequest) => {
      asked.push(text)
      const from = text.indexOf(' a apple') + 1
      return [{ rule: 'AnA', from, to: from + 1, source: 'a', message: '', suggestions: [] }]
    }
    const client = { lint, cancel() {} }
    onTestFinished(
      checkGrammar(editor, { client, language: 'en', ruleOverrides: {}, onStatus() {} }),
    )
    await vi.advanceTimersByTimeAsync(400)
    const marks = () =>
      grammarMarks
        .getState(editor.state)!
        .find()
        .sort((a, b) => a.from - b.from)
    return { editor, asked, marks }
  }

  it('leaves links alone, as spelling does', async () => {
    const link = { ...textNode('a apple'), marks: [{ type: 'link', attrs: { href: '/notes/1' } }] }
    const content = [textNode('She had '), link, textNode(' too.')]
    const { editor, asked, marks } = await openChecked({ type: 'paragraph', content })
    expect(asked.at(-1)).toBe('She had a apple too.')
    expect(marks()).toHaveLength(2)
    const words = wordsOf(editor.state.doc.child(2)).map(({ word }) => word)
    expect(words).toEqual(['She', 'had', 'too'])
  })

  it('checks only the edited block again, and moves the other underlines along', async () => {
    const { editor, asked, marks } = await openChecked()
    editor.commands.insertContentAt(1, 'So ')
    expect(textsOf(editor, marks())).toEqual(['a'])
    await vi.advanceTimersByTimeAsync(400)
    expect(asked).toEqual(['I ate a apple.', 'Anna Bell had a apple.', 'So I ate a apple.'])
    expect(textsOf(editor, marks())).toEqual(['a', 'a'])
  })

  it('applies a suggestion behind a mention, but none to a paragraph that has changed', async () => {
    const { editor, marks } = await openChecked()
    const issue = findGrammarIssueAt(editor, marks()[1]!.from)!
    const an = { kind: 'replace', text: 'an' } as const
    expect([
      applyGrammarSuggestion(editor, issue, an),
      applyGrammarSuggestion(editor, issue, an),
    ]).toEqual([true, false])
    expect(linesOf(editor)[1]).toMatch(/ had an apple\.$/)
  })

  it('ignores an issue until its paragraph is edited', async () => {
    const { editor, marks } = await openChecked()
    dismissGrammarIssue(editor, findGrammarIssueAt(editor, 7)!)
    editor.commands.insertContentAt(editor.state.doc.content.size - 1, '!')
    await vi.advanceTimersByTimeAsync(400)
    expect(marks()).toHaveLength(1)
    editor.commands.insertContentAt(1, 'So ')
    await vi.advanceTimersByTimeAsync(400)
    expect(marks()).toHaveLength(2)
  })

  it('keeps only an owner’s newest passage waiting, and fails until restarted when the worker hangs', async () => {
    stopClock()
    const postMessage = vi.fn()
    const client = new GrammarWorkerClient(() => ({
      postMessage,
      terminate() {},
      addEventListener() {},
    }))
    const lint = () =>
      client
        .lint('editor', { block: { text: 'A', heading: false }, language: 'en', ruleOverrides: {} })
        .catch(({ message }) => message)
    const answers = Promise.all([lint(), lint(), lint()])
    await vi.advanceTimersByTimeAsync(90_000)
    const timedOut = 'Harper worker timed out'
    expect([...(await answers), await lint()]).toEqual([timedOut, null, timedOut, timedOut])
    client.restart()
    void lint()
    expect(postMessage).toHaveBeenCalledTimes(2)
  })
})

describe('prose highlights', () => {
  const open = () =>
    openEditor(
      [
        { type: 'entityHeading', content: [textNode('Title. Here.')] },
        '* * *',
        { type: 'codeBlock', content: [textNode('It was eaten.')] },
        {
          type: 'paragraph',
          content: [
            textNode('  It was eaten.  '),
            mention('Anna Bell'),
            textNode(' ran swiftly. '),
          ],
        },
        {
          type: 'blockquote',
          content: [{ type: 'paragraph', content: [textNode('The bell was kept.')] }],
        },
      ],
      { requiredTitle: 'Title' },
    )

  it.each<[ProseHighlightRequest, string[]]>([
    [{ sentenceIndex: 1 }, ['@ ran swiftly.']],
    [{ paragraphIndex: 2 }, ['The bell was kept.']],
    [{ issueKey: 'passiveVoice' }, ['was eaten', 'was kept']],
    [{ sentenceOpenerCategory: 'pronoun' }, ['It was eaten.']],
    [{ word: 'bell' }, ['@', 'bell']],
  ])('marks %o', (request, texts) => {
    const editor = open()
    expect(textsOf(editor, buildProseHighlights(editor.state.doc, request, 'en'))).toEqual(texts)
  })

  it('numbers sentences and paragraphs as the analysis does', () => {
    expect(computeTextInsights(open().getJSON(), 'en')).toMatchObject({
      sentenceCount: 3,
      paragraphWordCounts: [0, 7, 4],
    })
  })
})

it.each([
  [6, 6, 'Two. '],
  [2, 6, 'One. '],
  [2, 8, 'One. Two. '],
  [15, 15, 'Six.'],
])('focuses the sentences from %i to %i', (from, to, text) => {
  const editor = openEditor(['One. Two. Six.'])
  expect(textsOf(editor, [findFocusSentenceRange(editor.state.doc, 0, from, to)!])).toEqual([text])
})
