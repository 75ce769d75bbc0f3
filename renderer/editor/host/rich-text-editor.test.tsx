// @vitest-environment happy-dom
import type { RichContentNode } from '@shared/content/rich-content'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, render } from '@testing-library/react'
import { createRef, startTransition } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, it, onTestFinished, vi } from 'vitest'
import { linesOf, paragraph } from '../testing/open-editor'
import type { EditorHandle } from './editor-handle'
import type { RichTextEditorProps } from './editor-props'
import { RichTextEditor } from './rich-text-editor'

// Navigation does nothing here, so the editor can be drawn without the workspace around it.
vi.mock('@pages/workspace/navigation', () => ({ useGoTo: () => () => {} }))

/**
 * A stored document as a screen hands it over: `version('old', 5)` has one paragraph, the hash
 * `hash-5` and head 5 on branch 1.
 */
const version = (text: string, headId: number) => ({
  content: { type: 'doc', content: [paragraph(text)] } satisfies RichContentNode,
  contentHash: `hash-${headId}`,
  documentHead: { branchId: 1, headId },
})

/**
 * Each `show` lays its props over the first ones, so a test names only what changes. The editor is
 * read once, after the first render, so the helpers rely on that instance staying in use.
 */
function openEditor(props: RichTextEditorProps) {
  const handle = createRef<EditorHandle>()
  const client = new QueryClient()
  const draw = (next: RichTextEditorProps) => (
    <QueryClientProvider client={client}>
      <RichTextEditor ref={handle} showBubbleMenu={false} {...props} {...next} />
    </QueryClientProvider>
  )
  const page = render(draw({}))
  const editor = handle.current!.getEditor()!
  return {
    handle: handle.current!,
    lines: () => linesOf(editor),
    show: (next: RichTextEditorProps) => page.rerender(draw(next)),
    // Position 1 is the start of the first paragraph, so `type('my ')` turns `old` into `my old`.
    type: (text: string) => act(() => editor.view.dispatch(editor.state.tr.insertText(text, 1))),
    setFocus: (isFocused: boolean) =>
      act(() => {
        // An own property hides the editor's `isFocused` getter, and it is configurable so that a
        // later call can define it again. The flag changes before `blur` is emitted, so listeners
        // already find the editor left.
        Object.defineProperty(editor, 'isFocused', { value: isFocused, configurable: true })
        if (!isFocused)
          editor.emit('blur', {
            editor,
            event: new FocusEvent('blur'),
            transaction: editor.state.tr,
          })
      }),
  }
}

it('shows newer text once the writer has left, after telling what was written', () => {
  const told = vi.fn()
  const { lines, show, setFocus } = openEditor({
    ...version('old', 5),
    // Records whether the old text was still there at the time of the call. Had the newer text
    // been loaded first, this would record false.
    onBlurContent: getDocument => told(JSON.stringify(getDocument()).includes('old')),
  })
  setFocus(true)
  show(version('newer', 6))
  expect(lines()).toEqual(['old'])
  setFocus(false)
  expect(told).toHaveBeenCalledWith(true)
  expect(lines()).toEqual(['newer'])
})

it('keeps what the writer goes on writing, though the newer text is handed over again', () => {
  const onChange = vi.fn()
  const { handle, lines, show, type, setFocus } = openEditor({ ...version('old', 5), onChange })
  setFocus(true)
  show(version('newer', 6))
  expect(onChange).not.toHaveBeenCalled()
  type('my ')
  // The same revision in a new object, as when the screen renders for some other reason.
  show(version('newer', 6))
  setFocus(false)
  expect(lines()).toEqual(['my old'])
  expect(onChange).toHaveBeenCalledOnce()
  // The head stays at 5, because `my old` builds on that revision and not on 6.
  expect(handle.getDocumentSaveSession().head).toEqual({ branchId: 1, headId: 5 })
})

it('takes a new name without an update, which would undo a move of the caret that was not told yet', () => {
  const { handle, show } = openEditor({ ...version('Tide', 5), requiredTitle: 'Tide' })
  const { view } = handle.getEditor()!
  // Spied on after the first render, so that updates during setup don't count.
  const update = vi.spyOn(view, 'updateState')
  show({ requiredTitle: 'Ebb' })
  expect(view.dom.getAttribute('aria-label')).toBe('Ebb')
  expect(update).not.toHaveBeenCalled()
})

/** Keeps the page busy, so that React lets timers run before it goes on. */
function Slow() {
  // Blocks for 20 ms. React can pause a transition between components but not inside one, so
  // several of these in a row give it places to stop.
  for (const end = performance.now() + 20; performance.now() < end; );
  return null
}

it('lives from a drawing that is slow to be shown until it is taken down', async () => {
  // With this flag on, React would warn about updates outside `act`; here the root has to schedule
  // its own work.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false)
  onTestFinished(() => void vi.unstubAllGlobals())
  const handle = createRef<EditorHandle>()
  const root = createRoot(document.createElement('div'))
  startTransition(() =>
    root.render(
      <QueryClientProvider client={new QueryClient()}>
        <RichTextEditor ref={handle} showBubbleMenu={false} {...version('old', 5)} />
        <Slow />
        <Slow />
        <Slow />
      </QueryClientProvider>,
    ),
  )
  await vi.waitFor(() => expect(handle.current).not.toBeNull(), 30_000)
  const editor = handle.current!.getEditor()!
  // The instance must have survived the wait between being drawn and being shown, with its text.
  expect([editor.isDestroyed, linesOf(editor)]).toEqual([false, ['old']])
  root.unmount()
  // Waits, since the editor need not be destroyed by the time `unmount` returns.
  await vi.waitFor(() => expect(editor.isDestroyed).toBe(true), 30_000)
})
