// @vitest-environment happy-dom
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { joinOpenText, openTextOf } from '@pages/editor/saves/open-text'
import { flushPendingContent, receiveStoredContent } from '@pages/editor/saves/stored-content'
import { openEditor, paragraph } from '@pages/editor/testing/open-editor'
import { retryEditorSave } from '@pages/foundation/saves/save-registry'
import { saveInSession } from '@pages/foundation/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'
import { EditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import { expect, test, vi } from 'vitest'
import { seededRandom } from '../../../../tests/soak/lib/soak'
import { AUTOSAVE_PAUSE_MS, type TextToStore } from './autosave-target'
import { createDocumentAutosave } from './document-autosave'

/**
 * JSON.stringify puts no spaces of its own between keys and values, so what matches is text that a
 * space follows. "word0 word1 " gives word0 and word1. A word without its trailing space would not
 * be found, which is why textOf and type both write one after each word.
 */
const wordsOf = (document: RichContentNode) => JSON.stringify(document).match(/\w+(?= )/g) ?? []
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/**
 * A chapter in two panes, whose saves are slow or fail at random. The main process keeps copies of what was
 * `refused`, and of what it could not store (`unsent`).
 */
function openChapter(seed: number) {
  // Delays, failures and the events of the test draw from this one generator, so a seed replays
  // the same run. One more or one fewer draw anywhere shifts all that come after it.
  const random = seededRandom(seed)
  const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, random.integer(ms)))
  const saveKey = `1:segment:${seed}`
  const saved: string[][] = []
  const refused: string[][] = []
  const unsent = new Map<string, string[]>()
  // The hash stays the same in each later version, since write copies it along. Versions can be
  // told apart by headId alone.
  let stored = { branchId: 7, headId: 1, description: textOf([]), content_hash: 'hash' }
  // What the panes were last given. It lags behind `stored` from a write until show is called.
  let cached = stored

  // Each write moves the head on by one, so a save that was based on the head before it no longer
  // matches.
  const write = (description: RichContentNode) => {
    saved.push(wordsOf(description))
    stored = { ...stored, headId: stored.headId + 1, description }
    return stored
  }
  // The cache is set before the panes are told, because receive reads the new head and text from
  // it.
  const show = (version: typeof stored) => {
    cached = version
    for (const pane of panes) pane?.receive()
    return version
  }
  const store = async ({ document, session }: TextToStore) => {
    const answer = await saveInSession(session, async ({ headId, editorSessionId }) => {
      // One save in four may take up to five seconds, the others less than 60 ms. A slow one
      // leaves room for typing, closing a pane or a write elsewhere while it is under way.
      await wait(random.integer(4) === 0 ? 5000 : 60)
      // Noted before the save can fail, and taken out again once it gets through. A later attempt
      // in the same session replaces the entry, so it holds the latest text that failed.
      unsent.set(editorSessionId, wordsOf(document))
      if (random.integer(8) === 0) throw new Error('database is locked')
      unsent.delete(editorSessionId)
      // The head is compared after the wait. If a save starts on head 4 and a write elsewhere
      // makes it 5 meanwhile, the save is refused and its words are kept in `refused`.
      if (headId === stored.headId) return write(document)
      refused.push(wordsOf(document))
      throw new EditorSaveConflictError()
    })
    show(answer)
    // The panes already have the new version while the autosave is still waiting for its answer,
    // so typing can fall between the two.
    await wait(100)
    return answer
  }

  const opened = () => ({
    content: cached.description,
    hash: cached.content_hash,
    head: cached,
  })
  const openPane = () => {
    const editor = openEditor(cached.description.content as RichContentNode[])
    editor.mount(document.createElement('div'))
    const leave = joinOpenText(editor, saveKey, opened())
    // Holds just the parts of the handle that this test needs, hence the cast below.
    const handle: Partial<EditorHandle> = {
      getEditor: () => editor,
      getDocumentSaveSession: () => openTextOf(editor).session,
      acknowledgeExternalContentHash: () => {},
    }
    const autosave = createDocumentAutosave({
      saveKey,
      getHandle: () => handle as EditorHandle,
      getStored: () => cached.description,
      store,
      fetchStored: async () => show(stored),
      onConflict: () => {},
      onRecovered: () => {},
    })
    editor.on('update', () => {
      openTextOf(editor).pending = null
      autosave.queueEditorSave(editor)
    })
    // The head that this pane has taken in. It keeps a version from being received twice, for
    // instance when the pane was opened on it.
    let received = cached.headId
    return {
      text: () => editor.getJSON(),
      words: () => wordsOf(editor.getJSON() as RichContentNode),
      // The size of the content counts the closing token of the last paragraph, so one less is the
      // place right after its last character. New words therefore join the end of the same
      // paragraph.
      type: (word: string) =>
        editor.commands.insertContentAt(editor.state.doc.content.size - 1, `${word} `),
      /** As a new title in the tree does. */
      storeByRequest: () =>
        void autosave.saveDescription(editor.getJSON() as RichContentNode).catch(() => {}),
      setFocus: (isFocused: boolean) => {
        // Sets the focus by hand on this one editor. It has to be configurable, or the second
        // change of focus would throw.
        Object.defineProperty(editor, 'isFocused', { value: isFocused, configurable: true })
        if (isFocused) return
        // Leaving a pane sends what is unsaved and lets in stored content that was held back.
        void retryEditorSave(saveKey)
        flushPendingContent(editor)
      },
      receive: () => {
        if (received === cached.headId) return
        received = cached.headId
        receiveStoredContent(editor, opened())
      },
      close: () => {
        leave()
        editor.destroy()
      },
    }
  }
  const panes: (ReturnType<typeof openPane> | undefined)[] = []
  return {
    random,
    panes,
    saved,
    refused,
    unsent,
    click: (at: number) => {
      // A closed pane is opened anew from the cached text; an open one keeps its editor.
      panes[at] ??= openPane()
      panes[1 - at]?.setFocus(false)
      panes[at].setFocus(true)
    },
    close: (at: number) => {
      // The focus goes first, so that the unsaved text is sent while the editor still exists.
      panes[at]?.setFocus(false)
      panes[at]?.close()
      panes[at] = undefined
    },
    // Builds on `stored`, not on what the panes show, so a word that is typed but not yet saved is
    // missing from this version and the two texts part.
    writeElsewhere: (word: string) => show(write(textOf([...wordsOf(stored.description), word]))),
    stored: () => wordsOf(stored.description),
  }
}

const textOf = (words: readonly string[]): RichContentNode => ({
  type: 'doc',
  content: [paragraph(words.map(word => `${word} `).join(''))],
})

/** With the last, a pane once went on showing text that had been refused. */
const SEEDS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 315]

test.each([
  ['a text in two panes is one, has every word in its place, and no conflict', false],
  ['no word is lost when the text changes elsewhere', true],
])('%s', async (_, isDisturbed) => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  for (const seed of SEEDS) {
    // The disturbed runs get seeds from 101 on, which gives them other save keys than the quiet
    // runs, whose registered state they would otherwise share.
    const chapter = openChapter(seed + (isDisturbed ? 100 : 0))
    const { random, panes } = chapter
    const typed: string[] = []
    // push returns the new length, so one less is the index of the word just added: the first call
    // pushes word0, gets 1 and returns typed[0].
    const nextWord = () => typed[typed.push(`word${typed.length}`) - 1]!
    let inUse = 0
    chapter.click(inUse)
    for (let step = 0; step < 50; step += 1) {
      // Events 9 and 10 write elsewhere, so a quiet run, which draws from 0 to 8, has none of
      // them.
      const event = random.integer(isDisturbed ? 11 : 9)
      if (event < 3) panes[inUse]!.type(nextWord())
      else if (event < 5) await pass(random.integer(2 * AUTOSAVE_PAUSE_MS))
      else if (event === 5) chapter.close(random.integer(2))
      else if (event === 6) inUse = 1 - inUse
      else if (event === 7) panes[random.integer(2)]?.storeByRequest()
      else if (event === 8) panes[1 - inUse]?.type(nextWord())
      else chapter.writeElsewhere(nextWord())
      // Closing may have hit the pane in use, and a swap may point to a closed one. The click
      // opens it again, which the typing at the next step relies on.
      if (event === 5 || event === 6) chapter.click(inUse)
      // A step that types lets no time pass before this check, so the word has to reach the other
      // pane without waiting for a save.
      if (panes[0] && panes[1]) expect(panes[0].text(), `seed ${seed}`).toEqual(panes[1].text())
    }
    for (const pane of panes) pane?.setFocus(false)
    // Five minutes on the fake clock, for slow saves and repeated attempts to come to an end.
    await pass(300_000)
    const shown = panes.flatMap(pane => (pane ? [pane.words()] : []))
    // Each pane still open is held against the stored words; with none open both lists are empty.
    expect(shown, `seed ${seed}`).toEqual(shown.map(chapter.stored))
    const found = [...chapter.saved, ...chapter.refused, ...chapter.unsent.values()].flat()
    // Compared as sets, since a word is saved again with each later version. It is enough that
    // each typed word turns up in a saved, refused or unsent text, and that no other word does.
    expect(new Set(found), `seed ${seed}`).toEqual(new Set(typed))
    if (isDisturbed) continue
    // Order and number count here: the stored text must be the typed words one after another, with
    // none doubled.
    expect(chapter.stored(), `seed ${seed}`).toEqual(typed)
    expect(chapter.refused, `seed ${seed}`).toEqual([])
  }
})
