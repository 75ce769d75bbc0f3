// @vitest-environment happy-dom
import { runReportedSave } from '@pages/foundation/saves/save-registry'
import {
  captureSaveSession,
  type DocumentSaveBase,
  type DocumentSaveSession,
  openSaveSession,
  saveInSession,
  type TextBase,
} from '@pages/foundation/saves/save-session'
import { mentionsIn } from '@shared/content/entity-mentions'
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, node } from '@shared/content/testing/documents'
import { describe, expect, it } from 'vitest'
import { linesOf, openEditor, paragraph } from '../testing/open-editor'
import {
  flushPendingContent,
  openStoredContent,
  receiveStoredContent,
  writeStoredContent,
} from './stored-content'

const head = (headId: number, branchId = 1) => ({ branchId, headId })
const stored = (text: string, headId?: number, hash?: string) => ({
  content: { type: 'doc', content: [paragraph(text)] },
  hash,
  head: headId ? head(headId) : null,
})

let documents = 0

/** An editor on revision 5, and a main process that answers when told to. */
function openDocument(text = 'as loaded') {
  const key = `1:segment:${++documents}`
  const editor = openEditor([text])
  const state = openStoredContent('hash-5', head(5))
  const sent: DocumentSaveBase[] = []
  const answers: ((headId: number | Error) => void)[] = []
  const send = (base: DocumentSaveBase) => {
    sent.push(base)
    return new Promise<{ branchId: number; headId: number }>((resolve, reject) => {
      answers.push(answer => (answer instanceof Error ? reject(answer) : resolve(head(answer))))
    })
  }
  const save = (session = captureSaveSession(state)) =>
    runReportedSave(key, session, () => saveInSession(session, send))
  const turn = () => new Promise(resolve => setTimeout(resolve))
  const answer = async (headId: number | Error) => {
    await turn()
    answers.shift()!(headId)
    await turn()
  }
  return { editor, state, sent, save, answer }
}

describe('saves of one editor', () => {
  it('build on the revision that the last one wrote', async () => {
    const { sent, save, answer } = openDocument()
    const saves = [save(), save()]
    await answer(6)
    await answer(7)
    await Promise.all(saves)
    expect(sent).toMatchObject([head(5), head(6)])
    expect(new Set(sent.map(({ editorSessionId }) => editorSessionId)).size).toBe(1)
  })

  it('go on after one has failed', async () => {
    const { sent, save, answer } = openDocument()
    const failed = expect(save()).rejects.toThrow('disk full')
    const next = save()
    await answer(new Error('disk full'))
    await failed
    await answer(6)
    await next
    expect(sent).toMatchObject([head(5), head(5)])
  })

  it('keep the base they were typed on when stored text has come in since', async () => {
    const { editor, state, sent, save, answer } = openDocument()
    const typedBefore = captureSaveSession(state)
    writeStoredContent(editor, state, stored('from elsewhere', 9))
    const late = save(typedBefore)
    await answer(10)
    await late
    expect(sent).toMatchObject([head(5)])
    expect(state.session.head).toEqual(head(9))
  })

  it.each([
    ['there is no editor', undefined],
    ['the document has no revision yet', openSaveSession()],
  ])('fail while %s', async (_when, session) => {
    const save = saveInSession(session, () => Promise.resolve({}))
    await expect(save).rejects.toThrow('The document has not finished loading')
  })
})

/** The base of a text that was just typed in the session. */
function typedIn(session: DocumentSaveSession): TextBase {
  session.newest = { content: () => ({ type: 'doc' }), save: async () => {}, pauseMs: 0, session }
  return { ...session.head, unsaved: session.newest }
}

describe('text that is taken over before it is stored', () => {
  /** The first editor has two saves under way when the second gets its text. */
  function takeOver(how: string) {
    const first = openDocument()
    void Promise.allSettled([first.save(), first.save()])
    const base = typedIn(first.state.session)
    const editor = openEditor(['typed'])
    const state = openStoredContent('hash-5', how === 'on coming back' ? base : head(5))
    if (how !== 'on coming back')
      writeStoredContent(editor, state, { ...stored('typed'), head: base })
    return { ...first, editor, state, saveFirst: first.save }
  }

  it.each(['on coming back', 'in the other pane'])(
    'is what the writer goes on from %s',
    async how => {
      const { editor, state, sent, save, answer } = takeOver(how)
      editor.commands.insertContentAt(1, 'Here: ')
      const own = save(captureSaveSession(state))
      await answer(6)
      receiveStoredContent(editor, state, stored('ty', 6))
      await answer(7)
      receiveStoredContent(editor, state, stored('typed', 7))
      await answer(8)
      await own
      expect(sent).toMatchObject([head(5), head(6), head(7)])
      expect(linesOf(editor)).toEqual(['Here: typed'])
    },
  )

  it('goes to and fro between two panes while nothing is stored yet', async () => {
    const { editor, state: left, sent, save, answer } = openDocument()
    const panes = [left, openStoredContent('hash-5', head(5))]
    const saves = [0, 1, 0, 1].map(at => {
      const session = captureSaveSession(panes[at]!)
      writeStoredContent(editor, panes[1 - at]!, { ...stored('typed'), head: typedIn(session) })
      return save(session)
    })
    for (const headId of [6, 7, 8, 9]) await answer(headId)
    await Promise.all(saves)
    expect(sent).toMatchObject([head(5), head(6), head(7), head(8)])
    expect(panes.map(({ session }) => session.head)).toEqual([head(9), head(9)])
  })

  it('builds on as much of it as could be stored', async () => {
    const { state, answer } = takeOver('on coming back')
    await answer(6)
    await answer(new Error('disk full'))
    expect(state.session.head).toEqual(head(6))
  })

  it('is an older text in an editor where it waited while the first went on', async () => {
    const { state: first, save, answer } = openDocument()
    const editor = openEditor(['as loaded'])
    const state = openStoredContent('hash-4', head(4))
    Object.defineProperty(editor, 'isFocused', { value: true, configurable: true })
    receiveStoredContent(editor, state, { ...stored('typed'), head: typedIn(first.session) })
    const later = save()
    Object.defineProperty(editor, 'isFocused', { value: false })
    flushPendingContent(editor, state)
    await answer(6)
    await later
    receiveStoredContent(editor, state, stored('typed since', 6))
    expect(linesOf(editor)).toEqual(['typed since'])
  })

  it('does not build on what the first editor has written since, but shows it', async () => {
    const { editor, state, saveFirst, answer } = takeOver('in the other pane')
    const later = saveFirst()
    for (const headId of [6, 7, 8]) await answer(headId)
    await later
    expect(state.session.head).toEqual(head(5))
    receiveStoredContent(editor, state, stored('written since', 8))
    expect(linesOf(editor)).toEqual(['written since'])
  })
})

describe('stored text that reaches an open editor', () => {
  it.each([
    ['an echo of its own save', stored('new', 5, 'other'), 'old'],
    ['an older revision', stored('new', 4, 'other'), 'old'],
    ['a newer revision', stored('new', 6), 'new'],
    ['another branch', { ...stored('new'), head: head(2, 8) }, 'new'],
    ['the hash it was loaded with', stored('new', undefined, 'hash-5'), 'old'],
    ['another hash', stored('new', undefined, 'hash-6'), 'new'],
  ])('is shown or ignored: %s', (_name, incoming, shown) => {
    const { editor, state } = openDocument('old')
    receiveStoredContent(editor, state, incoming)
    expect(linesOf(editor)).toEqual([shown])
  })

  it('waits until the writer leaves, and is no edit', () => {
    const { editor, state } = openDocument('old')
    const updates: unknown[] = []
    editor.on('update', () => updates.push(0))
    Object.defineProperty(editor, 'isFocused', { value: true })
    receiveStoredContent(editor, state, stored('new', 6))
    expect(linesOf(editor)).toEqual(['old'])
    expect(flushPendingContent(editor, state)).toBe(true)
    expect(linesOf(editor)).toEqual(['new'])
    expect(flushPendingContent(editor, state)).toBe(false)
    expect(updates).toEqual([])
  })

  describe.each([
    ['waits to be stored', true],
    ['is stored', false],
  ])('while what was typed %s', (_when, isTyped) => {
    const typed = isTyped ? ' rang twice.' : ' rang.'
    type Inline = Parameters<typeof node>[1]

    /** The main process writes the second text, while the writer goes on in the first. */
    const follow = (before: Inline, after: Inline) => {
      const textOf = (inline: Inline, words: string) => doc(node('paragraph', inline, words))
      const editor = openEditor(textOf(before, typed).content as RichContentNode[])
      const state = openStoredContent('hash-5', head(5), textOf(before, ' rang.'))
      const { session } = state
      if (isTyped) typedIn(session)
      const updates: unknown[] = []
      editor.on('update', () => updates.push(0))
      Object.defineProperty(editor, 'isFocused', { value: true })
      receiveStoredContent(editor, state, { content: textOf(after, ' rang.'), head: head(6) })
      expect([session.head, state.pending, updates]).toEqual([head(6), null, isTyped ? [0] : []])
      return editor
    }

    it('gives people who are gone their last names', () => {
      const naming = (labelSnapshot: string) => ({
        type: 'entityMention',
        attrs: { entityType: 'concept', entityId: 1, labelSnapshot },
      })
      const editor = follow(naming('Tom'), naming('Jack'))
      expect(mentionsIn(editor.getJSON())[0]?.labelSnapshot).toBe('Jack')
      expect(linesOf(editor)).toEqual([typed])
    })

    it.each(['https://sea.test/', undefined])('leads a changed link to %s', address => {
      const linked = (href?: string) => ({
        type: 'text',
        text: 'The bell',
        ...(href && { marks: [{ type: 'link', attrs: { href } }] }),
      })
      const editor = follow(linked('https://bay.test/'), linked(address))
      expect(linesOf(editor)).toEqual([`The bell${typed}`])
      expect(/"href":"([^"]*)/.exec(JSON.stringify(editor.getJSON()))?.[1]).toBe(address)
    })
  })

  it('replaces exactly what differs', () => {
    const texts = [
      ['a', 'b', 'c'],
      ['a', 'b', 'b', 'c'],
      ['a', 'c'],
      ['a', 'a', 'a'],
      ['', 'bcb', ''],
      ['abab'],
      ['ab', 'ab'],
    ]
    for (const before of texts) {
      for (const after of texts) {
        const editor = openEditor(before)
        const content = { type: 'doc', content: after.map(text => paragraph(text)) }
        writeStoredContent(editor, openStoredContent(), { content })
        expect(linesOf(editor)).toEqual(after)
      }
    }
  })
})
