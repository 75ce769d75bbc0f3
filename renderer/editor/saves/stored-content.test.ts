// @vitest-environment happy-dom
import {
  clearUnsavedText,
  registerEditorChange,
  runReportedSave,
} from '@pages/foundation/saves/save-registry'
import {
  type DocumentSaveBase,
  openSaveSession,
  saveInSession,
} from '@pages/foundation/saves/save-session'
import { mentionsIn } from '@shared/content/entity-mentions'
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, node } from '@shared/content/testing/documents'
import { describe, expect, it } from 'vitest'
import { linesOf, openEditor, paragraph } from '../testing/open-editor'
import { joinOpenText, openTextOf } from './open-text'
import { flushPendingContent, receiveStoredContent, writeStoredContent } from './stored-content'

/**
 * Checks which text wins when stored revisions, unsaved typing and running saves meet in an open
 * editor. `openDocument` joins an editor to a new key on revision 5 and hands out saves that stay
 * open until `answer` settles the oldest one. Tests feed in stored versions by
 * `receiveStoredContent`, which decides whether to show, hold or ignore them, or by
 * `writeStoredContent`, which replaces the text unless it is unsaved. They then read the lines
 * shown and the head of the session, the revision that the next save builds on.
 */
const head = (headId: number, branchId = 1) => ({ branchId, headId })
/**
 * Without a `headId` the head is null, and the version is judged by its hash instead.
 */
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
  const leave = joinOpenText(editor, key, stored(text, 5, 'hash-5'))
  const sent: DocumentSaveBase[] = []
  const answers: ((headId: number | Error) => void)[] = []
  // Notes the base that a save was sent with, and leaves its promise open. Answers are taken from
  // the front of the list, so saves are settled in the order they were sent.
  const send = (base: DocumentSaveBase) => {
    sent.push(base)
    return new Promise<{ branchId: number; headId: number }>((resolve, reject) => {
      answers.push(answer => (answer instanceof Error ? reject(answer) : resolve(head(answer))))
    })
  }
  // The session is looked up when the save starts. One that is under way therefore keeps its
  // session, even if stored text opens another for the editor meanwhile.
  const save = () => {
    const { session } = openTextOf(editor)
    return runReportedSave(key, () => saveInSession(session, send))
  }
  // A timer fires after the promise callbacks that are already queued, so a save can move on as
  // far as it is able to.
  const turn = () => new Promise(resolve => setTimeout(resolve))
  // The first turn lets a waiting save reach `send`, without which there would be nothing to
  // answer. The second lets its result arrive and the next save be sent.
  const answer = async (headId: number | Error) => {
    await turn()
    answers.shift()!(headId)
    await turn()
  }
  return { key, editor, sent, save, answer, leave }
}

describe('saves of one editor', () => {
  it('build on the revision that the last one wrote', async () => {
    const { sent, save, answer } = openDocument()
    const saves = [save(), save()]
    await answer(6)
    await answer(7)
    await Promise.all(saves)
    // Both saves were asked for while the head was 5. The second carries 6, so it was held until
    // the first had been answered.
    expect(sent).toMatchObject([head(5), head(6)])
    expect(new Set(sent.map(({ editorSessionId }) => editorSessionId)).size).toBe(1)
  })

  it('go on after one has failed', async () => {
    const { sent, save, answer } = openDocument()
    // The expectation is attached before the answer comes, or the rejection would count as
    // unhandled.
    const failed = expect(save()).rejects.toThrow('disk full')
    const next = save()
    await answer(new Error('disk full'))
    await failed
    await answer(6)
    await next
    expect(sent).toMatchObject([head(5), head(5)])
  })

  it('keep the base they were typed on when stored text has come in since', async () => {
    const { editor, sent, save, answer } = openDocument()
    const late = save()
    writeStoredContent(editor, stored('from elsewhere', 9))
    await answer(10)
    await late
    expect(sent).toMatchObject([head(5)])
    // The answer 10 belongs to the session that was replaced, so it must not move the new one on
    // from 9.
    expect(openTextOf(editor).session.head).toEqual(head(9))
  })

  it.each([
    ['there is no editor', undefined],
    ['the document has no revision yet', openSaveSession()],
  ])('fail while %s', async (_when, session) => {
    // The callback would succeed, so the rejection can come from the session check alone.
    const save = saveInSession(session, () => Promise.resolve({}))
    await expect(save).rejects.toThrow('The document has not finished loading')
  })
})

describe('text that is not stored yet', () => {
  const type = ({ key, editor, save }: ReturnType<typeof openDocument>, words: string) => {
    editor.commands.insertContentAt(editor.state.doc.content.size - 1, words)
    // Documents are immutable, so the registered content stays as it was at this moment, whatever
    // the editor shows later.
    const { doc } = editor.state
    const { session } = openTextOf(editor)
    registerEditorChange(key, { content: () => doc.toJSON(), save, session, pauseMs: 60_000 })
  }

  it('is what the writer goes on from, on coming back as in the other pane', () => {
    const document = openDocument()
    type(document, ' and typed')
    const beside = openEditor(['as loaded'])
    const leaveBeside = joinOpenText(beside, document.key, stored('as loaded', 5))
    expect(linesOf(beside)).toEqual(['as loaded and typed'])

    // With both editors gone, the unsaved words have to outlive them under the key. The session
    // must be the same object as well, so that their save still builds on the revision they were
    // typed on.
    for (const leave of [document.leave, leaveBeside]) leave()
    const later = openEditor(['as loaded'])
    joinOpenText(later, document.key, stored('as loaded', 5))
    expect(linesOf(later)).toEqual(['as loaded and typed'])
    expect(openTextOf(later).session).toBe(openTextOf(document.editor).session)
  })

  it('stays when newer text comes in, until its save is refused', () => {
    const document = openDocument()
    type(document, ' and typed')
    receiveStoredContent(document.editor, stored('from elsewhere', 9))
    expect(linesOf(document.editor)).toEqual(['as loaded and typed'])
    // Had the base moved to 9 with the old words still shown, the next save would overwrite
    // revision 9 unnoticed.
    expect(openTextOf(document.editor).session.head).toEqual(head(5))
    clearUnsavedText(document.key)
    writeStoredContent(document.editor, stored('from elsewhere', 9))
    expect(linesOf(document.editor)).toEqual(['from elsewhere'])
  })
})

describe('stored text that reaches an open editor', () => {
  // On the same branch a head of 5 covers 5 and 4 but not 6, and a hash that differs does not
  // matter once there is a head. Revision 2 of branch 8 is new despite its lower number, as
  // numbers are compared within one branch. With no head, the hash is compared with "hash-5".
  it.each([
    ['an echo of its own save', stored('new', 5, 'other'), 'old'],
    ['an older revision', stored('new', 4, 'other'), 'old'],
    ['a newer revision', stored('new', 6), 'new'],
    ['another branch', { ...stored('new'), head: head(2, 8) }, 'new'],
    ['the hash it was loaded with', stored('new', undefined, 'hash-5'), 'old'],
    ['another hash', stored('new', undefined, 'hash-6'), 'new'],
  ])('is shown or ignored: %s', (_name, incoming, shown) => {
    const { editor } = openDocument('old')
    receiveStoredContent(editor, incoming)
    expect(linesOf(editor)).toEqual([shown])
  })

  it('waits until the writer leaves, and is no edit', () => {
    const { editor } = openDocument('old')
    const updates: unknown[] = []
    editor.on('update', () => updates.push(0))
    // An own property hides the getter of the editor, which has no real focus here. With focus,
    // the version is kept in `pending` until it is flushed.
    Object.defineProperty(editor, 'isFocused', { value: true })
    receiveStoredContent(editor, stored('new', 6))
    expect(linesOf(editor)).toEqual(['old'])
    flushPendingContent(editor)
    expect(linesOf(editor)).toEqual(['new'])
    expect(updates).toEqual([])
  })

  describe.each([
    ['waits to be stored', true],
    ['is stored', false],
  ])('while what was typed %s', (_when, isTyped) => {
    // The stored words end in " rang." in both cases, so " rang twice." stands for typing that
    // storage has not seen.
    const typed = isTyped ? ' rang twice.' : ' rang.'
    type Inline = Parameters<typeof node>[1]

    /** The main process writes the second text, while the writer goes on in the first. */
    const follow = (before: Inline, after: Inline) => {
      const textOf = (inline: Inline, words: string) => doc(node('paragraph', inline, words))
      const editor = openEditor(textOf(before, typed).content as RichContentNode[])
      const key = `1:segment:${++documents}`
      // The editor may already show the typed words, while the text is joined with the stored ones
      // on revision 5.
      joinOpenText(editor, key, { content: textOf(before, ' rang.'), head: head(5) })
      const text = openTextOf(editor)
      const { session } = text
      const unsaved = { content: () => editor.getJSON(), save: async () => {}, pauseMs: 60_000 }
      if (isTyped) registerEditorChange(key, { ...unsaved, session })
      const updates: unknown[] = []
      editor.on('update', () => updates.push(0))
      Object.defineProperty(editor, 'isFocused', { value: true })
      receiveStoredContent(editor, { content: textOf(after, ' rang.'), head: head(6) })
      // The session was read before the new version came in, so its head of 6 shows that it was
      // moved on in place, not exchanged. Nothing is left pending despite the focus. An update is
      // reported only for typed text, whose pending save has to include the change.
      expect([session.head, text.pending, updates]).toEqual([head(6), null, isTyped ? [0] : []])
      return editor
    }

    it('gives people who are gone their last names', () => {
      const naming = (labelSnapshot: string, isCapitalized: boolean | null) => ({
        type: 'entityMention',
        attrs: { entityType: 'concept', entityId: 1, labelSnapshot, isCapitalized },
      })
      const editor = follow(naming('The City', false), naming('Los Angeles', null))
      const [mention] = mentionsIn(editor.getJSON())
      expect([mention?.labelSnapshot, mention?.isCapitalized]).toEqual(['Los Angeles', null])
      // The mention adds nothing to the line, so this compares the writer's own words.
      expect(linesOf(editor)).toEqual([typed])
    })

    // Without an address the link is taken off, and the pattern below finds no `href`, which gives
    // undefined again.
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

  // Goes through all 49 pairs, equal ones included. Repeated letters make the common start and end
  // compete: from a, b, c to a, b, b, c both could claim the one "b". "abab" and "ab", "ab" differ
  // by a paragraph boundary alone.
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
        // Joined without a key, because writing stored content looks up the open text of the
        // editor.
        joinOpenText(editor, undefined, {})
        writeStoredContent(editor, { content })
        expect(linesOf(editor)).toEqual(after)
      }
    }
  })
})
