// @vitest-environment happy-dom
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { openEditor } from '@pages/editor/testing/open-editor'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { createElement, type PropsWithChildren } from 'react'
import { expect, test, vi } from 'vitest'
import { useDocumentImport } from './use-document-import'

/** Opens an empty chapter, and puts these lines into it. */
async function importInto(text: string) {
  const editor = openEditor([
    { type: 'entityHeading', content: [{ type: 'text', text: 'Tides' }] },
    { type: 'paragraph' },
  ])
  // Has just the two methods that the import calls. With a null head there is no revision to mark
  // as a milestone, so `setRevisionMilestone` isn't needed on `window.api`.
  const handle = {
    getEditor: () => editor,
    getDocumentSaveSession: () => ({ head: null }),
  } as unknown as EditorHandle
  const saveDescription = vi.fn(async () => ({}) as never)
  const client = new QueryClient()
  const { result } = renderHook(
    () =>
      useDocumentImport({
        projectId: 1,
        owner: { type: 'segment', id: 5 },
        isReadOnly: false,
        saveKey: '1:segment:5',
        handle: { current: handle },
        autosave: { saveDescription },
      }),
    {
      wrapper: ({ children }: PropsWithChildren) =>
        createElement(QueryClientProvider, { client }, children),
    },
  )
  // The hook returns undefined only for a read-only document, which this one is not.
  await result.current!(new File([text], 'Tides.md'), 'markdown')
  return { editor, saveDescription }
}

test('words of a file that is taken back and put in again are not written today', async () => {
  const { editor, saveDescription } = await importInto('The lamp went out.')
  expect(editor.state.doc.textContent).toBe('TidesThe lamp went out.')
  editor.commands.undo()
  expect(editor.state.doc.textContent).toBe('Tides')
  editor.commands.redo()
  // The first save comes from the import itself, before the editor shows the text. Undo and redo
  // then add one each, and both must be marked as restored, or the imported words would count as
  // newly written.
  expect(saveDescription.mock.calls.map(([, origin]: unknown[]) => origin)).toEqual([
    'import',
    'restore',
    'restore',
  ])
})

test('an empty chapter goes on at the end of the file, not at its first scene break', async () => {
  // The wider gap after "Fog." becomes an empty paragraph, the scene break. Since the chapter was
  // empty before, the caret is placed at the end of the document and not where the selection was
  // left, so " Ice." must follow "Hail."
  const { editor } = await importInto('Rain.\n\nFog.\n\n\n\nSun.\n\nHail.')
  editor.commands.insertContent(' Ice.')
  expect(editor.state.doc.children.map(({ textContent }) => textContent)).toEqual([
    'Tides',
    'Rain.',
    'Fog.',
    '',
    'Sun.',
    'Hail. Ice.',
  ])
})

test('what the head of a file says is noted once, however often the chapter is replaced', async () => {
  const notes: { id: number; content: unknown }[] = []
  vi.stubGlobal('api', {
    getNotesByEntity: async () => notes,
    createNote: async (_projectId: number, content: unknown) => {
      // Goes into the same array that `getNotesByEntity` returns, so each later import finds the
      // notes of the earlier ones.
      notes.push({ id: notes.length, content })
      return notes.at(-1)
    },
    linkNoteToEntity: async () => {},
  })
  // The first two heads differ in their words and add a note each, though one name begins with the
  // other. The third equals the second, and the fourth equals the first, so a comparison with just
  // the latest note would fail here.
  for (const pov of ['Anna Karlsson', 'Anna', 'Anna', 'Anna Karlsson'])
    await importInto(`---\npov: ${pov}\nplace: Harbour\n---\nThe lamp went out.`)
  vi.unstubAllGlobals()
  expect(notes).toHaveLength(2)
})
