// @vitest-environment happy-dom
import { replaceDocument } from '@pages/editor/extensions/program-edit'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { openEditor, paragraph } from '@pages/editor/testing/open-editor'
import { toast } from '@pages/foundation/kit/popups/toast'
import { EditorSaveConflictError } from '@shared/documents/editor-save-conflict'
import { renderHook } from '@testing-library/react'
import type { Editor } from '@tiptap/core'
import { expect, test, vi } from 'vitest'
import { setEntityHeadingTitle } from '../rename/set-entity-heading-title'
import { useRestoreDocumentContent } from './use-restore-document-content'

/**
 * The title is part of the document's text, so textContent reads "TidesNow." for "Now.", and the
 * expectations below begin with the title.
 */
const documentOf = (text: string) => ({
  type: 'doc',
  content: [{ type: 'entityHeading', content: [{ type: 'text', text: 'Tides' }] }, paragraph(text)],
})
/**
 * Types at the end of the last paragraph, as the writer would; this is an ordinary edit that
 * raises an update.
 */
const write = (editor: Editor) =>
  editor.commands.insertContentAt(editor.state.doc.content.size - 1, ' More.')

// Each row gives what happens during the save, how the save fails, the text shown afterwards and
// the result. A plain failure takes the older text back. If the writer has typed meanwhile, the
// document is no longer the one put in, so it stays as "Older. More." After a conflict the newer
// text stays.
test.each([
  ['is stored', () => {}, null, 'Older.', true],
  ['cannot be stored', () => {}, new Error('database is locked'), 'Now.', false],
  ['cannot be stored while the writer goes on', write, new Error('locked'), 'Older. More.', false],
  [
    'is refused for a newer one, which comes in',
    (editor: Editor) => replaceDocument(editor, documentOf('Newer.'), { isUpdate: false }),
    new EditorSaveConflictError(),
    'Newer.',
    false,
  ],
])('an older text that %s', async (_what, meanwhile, failure, shown, isRestored) => {
  const editor = openEditor(documentOf('Now.').content)
  const saveDescription = vi.fn(async () => {
    // Runs when the older text is already in the editor and before the failure is thrown, which is
    // the gap in which the document can change under the hook.
    meanwhile(editor)
    if (failure) throw failure
    return {} as never
  })
  const { result } = renderHook(() =>
    useRestoreDocumentContent({
      entityNamePlural: 'segments',
      isReadOnly: false,
      saveKey: '1:segment:5',
      handle: { current: { getEditor: () => editor } as unknown as EditorHandle },
      autosave: { saveDescription },
    }),
  )
  expect(await result.current(documentOf('Older.'), { origin: 'restore' })).toBe(isRestored)
  expect(editor.state.doc.textContent).toBe(`Tides${shown}`)
})

// The last column lists what each undo brings back. After a stored restore the first undo returns
// to "Now. More." and the second takes back the typing. After a failed one the older text is
// already gone, so the first undo takes back the typing.
test.each([
  ['is stored', null, ['Now. More.', 'Now.']],
  ['cannot be stored', new Error('database is locked'), ['Now.']],
])(
  'undo after an older text that %s loses nothing of what was typed',
  async (_what, failure, steps) => {
    const editor = openEditor(documentOf('Now.').content)
    // Typed before the listener is attached, so this edit is not among the updates counted below.
    write(editor)
    const saveLater = vi.fn()
    editor.on('update', saveLater)
    const origins: unknown[] = []
    const saveDescription = async (_document: unknown, origin: unknown) => {
      // Noted before the failure, so a save that fails still counts as one.
      origins.push(origin)
      if (failure) throw failure
      return {} as never
    }
    const { result } = renderHook(() =>
      useRestoreDocumentContent({
        entityNamePlural: 'segments',
        isReadOnly: false,
        saveKey: '1:segment:7',
        handle: { current: { getEditor: () => editor } as unknown as EditorHandle },
        autosave: { saveDescription },
      }),
    )
    await result.current(documentOf('Older.'), { origin: 'restore' })
    const restored = editor.state.doc.textContent
    // Neither putting the text in nor taking it back may raise an update, or the ordinary autosave
    // would store it as a plain edit.
    expect(saveLater).not.toHaveBeenCalled()
    for (const text of steps) {
      editor.commands.undo()
      expect(editor.state.doc.textContent).toBe(`Tides${text}`)
    }
    // Each undo is an update of its own. The second, from "Now. More." to "Now.", does not run
    // between the two texts of the restore, so it adds no origin to the list.
    expect(saveLater).toHaveBeenCalledTimes(steps.length)
    for (const _ of steps) editor.commands.redo()
    // After as many redos as undos the editor is back at "Older." if that was stored, and at "Now.
    // More." if not.
    expect(editor.state.doc.textContent).toBe(restored)
    // once more for its undo, and once for its redo: these are no words written today
    expect(origins).toEqual(failure ? ['restore'] : ['restore', 'restore', 'restore'])
  },
)

test('undo counts no words either where the two halves of a noted passage take their id in turn', async () => {
  // Both halves carry the same block id, as when a noted passage is split into two paragraphs.
  const marks = [{ type: 'noteAnchor', attrs: { noteId: 1, blockId: 'noted' } }]
  const half = (text: string) => ({ type: 'paragraph', content: [{ type: 'text', text, marks }] })
  const editor = openEditor([...documentOf('Now.').content, half('The lamp'), half('went out.')])
  const saveDescription = vi.fn(async () => ({}) as never)
  const { result } = renderHook(() =>
    useRestoreDocumentContent({
      entityNamePlural: 'segments',
      isReadOnly: false,
      saveKey: '1:segment:8',
      handle: { current: { getEditor: () => editor } as unknown as EditorHandle },
      autosave: { saveDescription },
    }),
  )
  await result.current(documentOf('Older.'), { origin: 'restore' })
  // The document after the restore and before the undo.
  const before = editor.state.doc
  editor.commands.undo()
  // Makes sure that the undo did change the text; otherwise the count below would say nothing
  // about it.
  expect(editor.state.doc.eq(before)).toBe(false)
  // One save for the restore and one for its undo. The second comes only if the undone document is
  // recognised as the text from before the restore.
  expect(saveDescription).toHaveBeenCalledTimes(2)
})

test.each([
  ['is told', '1:concept:5', '“Tom” is now called “Tides”, also in the texts that mention it.'],
  ['is not told of a branch', '1:concept:5:branch:2', undefined],
])('a name that comes back with an older text %s', async (_what, saveKey, description) => {
  // The spy is shared by both rows and keeps its earlier calls, which is why the last call is the
  // one checked.
  const notice = vi.spyOn(toast, 'success')
  const editor = openEditor(documentOf('Now.').content)
  // Gives the open text another title than the older one has, so that the restore changes the name
  // from Tom to Tides.
  setEntityHeadingTitle(editor, 'Tom')
  const { result } = renderHook(() =>
    useRestoreDocumentContent({
      entityNamePlural: 'concepts',
      isReadOnly: false,
      saveKey,
      handle: { current: { getEditor: () => editor } as unknown as EditorHandle },
      autosave: { saveDescription: vi.fn(async () => ({}) as never) },
    }),
  )
  await result.current(documentOf('Older.'), { origin: 'restore' })
  expect(notice).toHaveBeenLastCalledWith(expect.any(String), { description })
})

test('an older text does not go into the chapter that the writer has opened meanwhile', async () => {
  const next = openEditor(documentOf('Next.').content)
  // The handle reads this variable at each call, so assigning it later acts like a change of
  // screen.
  let shown = openEditor(documentOf('Now.').content)
  const { result } = renderHook(() =>
    useRestoreDocumentContent({
      entityNamePlural: 'segments',
      isReadOnly: false,
      saveKey: '1:segment:6',
      handle: { current: { getEditor: () => shown } as unknown as EditorHandle },
      autosave: { saveDescription: vi.fn() },
    }),
  )
  // Not awaited yet: the hook has taken the first editor and is waiting for the save when the next
  // line swaps it. It then finds another editor in the handle and stops before replacing anything.
  const isRestored = result.current(documentOf('Older.'))
  shown = next
  expect(await isRestored).toBe(false)
  expect(next.state.doc.textContent).toBe('TidesNext.')
})

test('a merge made from an earlier revision than the editor has is refused, and changes nothing', async () => {
  const editor = openEditor(documentOf('Now.').content)
  const saveDescription = vi.fn()
  // Unlike the handles above, this one needs a save session, since an expected head is given and
  // gets compared.
  const handle = {
    getEditor: () => editor,
    getDocumentSaveSession: () => ({ head: { branchId: 1, headId: 9 } }),
  }
  const { result } = renderHook(() =>
    useRestoreDocumentContent({
      entityNamePlural: 'segments',
      isReadOnly: false,
      saveKey: '1:segment:5',
      handle: { current: handle as unknown as EditorHandle },
      autosave: { saveDescription },
    }),
  )
  // The editor stands on head 9 and the merge was made from 8, so it is refused. The merged head 4
  // only tells the origin and plays no part in the comparison.
  expect(
    await result.current(documentOf('Merged.'), { origin: { mergedHeadId: 4 }, expectedHeadId: 8 }),
  ).toBe(false)
  expect(editor.state.doc.lastChild?.textContent).toBe('Now.')
  expect(saveDescription).not.toHaveBeenCalled()
})
