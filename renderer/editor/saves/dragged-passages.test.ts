// @vitest-environment happy-dom
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, node, paragraph, title } from '@shared/content/testing/documents'
import type { Editor } from '@tiptap/core'
import { NodeSelection, TextSelection } from '@tiptap/pm/state'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Random, seededRandom } from '../../../tests/soak/lib/soak'
import { openEditor } from '../testing/open-editor'
import { joinOpenText } from './open-text'

beforeEach(() => {
  // Timers stand still until `drop` moves them on, so delayed work runs at a known point of each
  // step.
  vi.useFakeTimers()
  // a browser reports this later, once the change is done
  document.addEventListener('selectionchange', stop, { capture: true })
})
afterEach(() => {
  vi.useRealTimers()
  document.removeEventListener('selectionchange', stop, { capture: true })
})
/**
 * Shared by both hooks, because a listener is only removed when the same function is passed again.
 */
const stop = (event: Event) => event.stopImmediatePropagation()

/** No two letters of the texts are alike. */
function writeText(firstLetter: number): RichContentNode {
  // Each call takes the next four code points, so a text uses 44 in a row. The two texts start at
  // 0x4e00 and 0x5e00, too far apart to overlap.
  let letter = firstLetter
  const words = () => String.fromCharCode(letter++, letter++, letter++, letter++)
  const line = () => paragraph(words())
  return doc(
    title(words()),
    line(),
    node('bulletList', node('listItem', line()), node('listItem', line())),
    node('details', node('detailsSummary', words()), node('detailsContent', line(), line())),
    node('image'),
    node('table', node('tableRow', node('tableCell', line()), node('tableCell', line()))),
    node('codeBlock', words()),
    line(),
  )
}

function openPane(content: RichContentNode, key: string): Editor {
  // The same content goes to the editor and to the open text as its stored state. Panes opened
  // with an equal key join one text.
  const editor = openEditor(content.content!, { requiredTitle: '' })
  editor.mount(document.body.appendChild(document.createElement('div')))
  joinOpenText(editor, key, { content })
  return editor
}

/** Words, or a whole block by its handle. */
function pickUp({ state, view }: Editor, random: Random): boolean {
  const pick = () => random.pick(placesIn(state.doc))
  // Depth 1 gives the top-level block around the place, such as the whole table for a place in a
  // cell. The title is never picked, since `placesIn` leaves it out.
  const block = state.doc.resolve(pick()).before(1)
  const isBlock = random.integer(2) === 0
  const selection = isBlock
    ? NodeSelection.create(state.doc, block)
    : TextSelection.create(
        state.doc,
        ...([pick(), pick()].sort((a, b) => a - b) as [number, number]),
      )
  view.dispatch(state.tr.setSelection(selection))
  // Set by hand, as no `dragstart` event is fired.
  const dragging = { slice: selection.content(), move: true, node: isBlock ? selection : undefined }
  view.dragging = dragging as never
  // False tells the caller to skip the step: both ends may have met in one place, or the editor
  // may have settled on another selection than the one asked for.
  return isBlock || (!selection.empty && view.state.selection.eq(selection))
}

const placesIn = (text: Editor['state']['doc']) =>
  Array.from({ length: text.content.size }, (_, at) => at).filter(
    at => at > text.firstChild!.nodeSize && text.resolve(at).parent.isTextblock,
  )

function drop(from: Editor, { view }: Editor, pos: number) {
  const { dom, text } = from.view.serializeForClipboard(from.view.dragging!.slice)
  const dataTransfer = new DataTransfer()
  dataTransfer.setData('text/html', dom.innerHTML)
  dataTransfer.setData('text/plain', text)
  // There is no layout in the test DOM, so the position is given instead of being worked out from
  // coordinates.
  view.posAtCoords = () => ({ pos, inside: -1, affinity: 1 })
  const event = new Event('drop', { bubbles: true, cancelable: true })
  view.dom.dispatchEvent(Object.assign(event, { dataTransfer }))
  vi.advanceTimersByTime(1000)
  // No `dragend` follows, so the source pane would otherwise still count as dragging in the next
  // step.
  from.view.dragging = null
}

test.each([1, 2, 3, 4, 5, 6])(
  'whatever is dragged between panes and texts is in one place, also after undo and redo (seed %i)',
  seed => {
    const random = seededRandom(seed)
    const [ebb, flood] = [writeText(0x4e00), writeText(0x5e00)]
    const panes = [
      openPane(ebb, `1:segment:ebb${seed}`),
      openPane(ebb, `1:segment:ebb${seed}`),
      openPane(flood, `1:segment:flood${seed}`),
    ] as const
    const read = () => panes.map(({ state }) => state.doc.toString())
    // The first two panes show one text, so only one of them is read. Sorting ignores where a
    // letter stands: a lost or doubled letter still changes the string, a moved one doesn't.
    const letters = () =>
      [...(read()[0]! + read()[2]!)]
        .filter(letter => letter >= '\u4e00')
        .sort()
        .join('')
    const all = letters()
    for (let step = 1; step <= 12; step += 1) {
      const [from, to] = [random.pick(panes), random.pick(panes)]
      const before = read()
      if (!pickUp(from, random)) continue
      drop(from, to, random.pick(placesIn(to.state.doc)))
      const after = read()
      expect(after[0], `step ${step}`).toBe(after[1])
      expect(letters(), `step ${step}`).toBe(all)
      // A drop that changed nothing has no undo step of its own, so undo would take back an
      // earlier step.
      if (after.join() === before.join()) continue
      // Undo runs in the target pane alone, yet all three panes must return to what they were,
      // including the one the passage came from.
      to.commands.undo()
      expect(read(), `undo of step ${step}`).toEqual(before)
      to.commands.redo()
      expect(read(), `redo of step ${step}`).toEqual(after)
    }
  },
)
