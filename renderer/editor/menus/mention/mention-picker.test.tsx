// @vitest-environment happy-dom
import { node, paragraph } from '@shared/content/testing/documents'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { press, typeKeys } from '../../host/keys'
import { openEditor } from '../../testing/open-editor'
import { MentionPicker } from './mention-picker'

// The global `api` is put back too, so a search stub that never resolves can't reach into the next
// test.
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

const people = ['Tobin', 'The Stranger'].map((name, id) => ({
  type: 'concept',
  id: id + 1,
  name,
  aliases: [],
}))

/** A text, empty unless given, in a project that knows nobody but Tobin and the Stranger. */
function openText(types: readonly object[] = [], blocks: Parameters<typeof openEditor>[0] = ['']) {
  // Matches anywhere in a name and ignores case: "tob" and "obi" both find Tobin, and an empty
  // query finds both people.
  const searchMentionEntities = async (_: number, query: string) =>
    people.filter(({ name }) => name.toLowerCase().includes(query.toLowerCase()))
  vi.stubGlobal('api', { searchMentionEntities, getConceptTypesByProject: async () => types })
  const editor = openEditor(blocks)
  document.body.append(editor.view.dom)
  render(
    <QueryClientProvider client={new QueryClient()}>
      <MentionPicker editor={editor} projectId={1} />
    </QueryClientProvider>,
  )
  /** Each key is pressed once the menu has answered the one before. */
  const write = async (keys: string) => {
    for (const key of keys) {
      await act(async () => {
        // A key that no handler takes is typed as text, so the same string can hold letters,
        // choices in the menu and ordinary line breaks.
        const isTaken = press(editor, { '\n': 'Enter', '\t': 'Tab', '↓': 'ArrowDown' }[key] ?? key)
        if (!isTaken) typeKeys(editor, key)
        // The zero timer lets the stubbed search settle and React render inside `act`, before the
        // next key is pressed.
        await new Promise(resolve => setTimeout(resolve))
      })
    }
  }
  return { editor, write }
}

it.each([
  ['Only @Tob\n and the birds.\nHe wrote.', 'Only Tobin and the birds.\n\nHe wrote.'],
  ['To @Tobin and the birds.\nHe wrote.', 'To @Tobin and the birds.\n\nHe wrote.'],
  ['To @tob \n\n and', 'To Tobin  and'],
  ['To @tob\t and', 'To Tobin and'],
  ['他和@Tob\n\n来了', '他和Tobin来了'],
  ['Le chat d’@Tob\n\n dort', 'Le chat d’Tobin dort'],
  ['To @Obi\nHe wrote.', 'To @Obi\n\nHe wrote.'],
  ['To mara@tob\nHe wrote.', 'To mara@tob\n\nHe wrote.'],
  ['We saw @the str\n\n.', 'We saw the Stranger.'],
  ['“Where?” @the str\n\n asked.', '“Where?” the Stranger asked.'],
  ['He left. @the str\n\n rang.', 'He left. The Stranger rang.'],
])('%j becomes %j', async (keys, expected) => {
  const { editor, write } = openText()
  await write(keys)
  expect(editor.getText()).toBe(expected)
  expect(screen.queryByRole('listbox')).toBeNull()
})

it.each(['\t\t', '\n\t', '\n\n\t'])(
  'goes on in the next cell of a table after a name and %j',
  async keys => {
    const cell = () => node('tableCell', paragraph(''))
    const { editor, write } = openText([], [node('table', node('tableRow', cell(), cell()))])
    // Position 4 lies in the first cell's empty paragraph, behind the opening of table, row, cell
    // and paragraph.
    editor.commands.setTextSelection(4)
    await write(`@Tob${keys}1790`)
    expect(editor.state.selection.$from.parent.textContent).toBe('1790')
    expect(editor.getText()).toMatch(/Tobin\s+1790/)
  },
)

it('writes a chosen name when the next word comes from an input method', async () => {
  const { editor, write } = openText()
  await write('@Tob\n')
  fireEvent.compositionStart(editor.view.dom)
  await write('来了')
  expect(editor.getText()).toBe('@Tob来了')
  fireEvent.compositionEnd(editor.view.dom)
  await vi.waitFor(() => expect(editor.getText()).toBe('Tobin来了'))
})

it('keeps an Enter where the sentence goes on before the menu has its answer', async () => {
  const { editor, write } = openText()
  await write('@')
  // From here the search has no answer. Enter is held back as the waiting key, and the "H" after
  // it closes the picker and sends that Enter to the text first.
  vi.stubGlobal('api', { searchMentionEntities: () => new Promise(() => {}) })
  await write('T\nHe wrote.')
  expect(editor.getText()).toBe('@T\n\nHe wrote.')
})

// The arrow is needed because "Ida came." matches nobody, so Enter would not take the create row
// unasked. Both ways out blur the field, and its text, which matches no type, is written behind
// the query with a space between.
it.each([
  ['Escape', (field: HTMLElement) => fireEvent.keyDown(field, { key: 'Escape' })],
  ['a press elsewhere', () => fireEvent.pointerDown(document.body)],
])('gives the text back what was written into the field of a step after %s', async (_, leave) => {
  const { editor, write } = openText()
  await write('@Ida came.↓\n')
  const field = screen.getByPlaceholderText('Search type...')
  fireEvent.change(field, { target: { value: 'He wrote.' } })
  leave(field)
  expect(editor.getText()).toBe('@Ida came. He wrote.')
})

it.each([
  [20, 0],
  [21, 1],
])('of %i names shows 20, and says whether typing finds more', async (count, notes) => {
  const { write } = openText()
  // Replaces the stub that openText has set, so it must come after it. The ids differ because they
  // become row keys.
  const keepers = Array.from({ length: count }, (_, id) => ({ ...people[0], id }))
  vi.stubGlobal('api', { searchMentionEntities: async () => keepers })
  await write('@')
  expect(screen.getAllByRole('option')).toHaveLength(20)
  expect(screen.queryAllByText('Type to find more')).toHaveLength(notes)
})

it('tells a screen reader of a row only once it answers to the letters typed', async () => {
  const { editor, write } = openText()
  const told = () => editor.view.dom.getAttribute('aria-activedescendant')
  await write('@T')
  expect(document.getElementById(told()!)?.textContent).toBe('Tobin')
  vi.stubGlobal('api', { searchMentionEntities: () => new Promise(() => {}) })
  // The rows for "T" stay visible as placeholders, but none is announced until "To" has been
  // answered.
  await write('o')
  expect(screen.getByRole('option', { name: 'Tobin' })).toBeTruthy()
  expect(told()).toBeNull()
})

it('tells a screen reader which type Enter will choose, in the field that has the focus', async () => {
  const { write } = openText([{ id: 2, name: 'People' }])
  await write('@Ida↓\n')
  const field = screen.getByRole('combobox', { name: 'Search type...' })
  const told = () => document.getElementById(field.getAttribute('aria-activedescendant') ?? '')
  expect(told()?.textContent).toBe('No type')
  // The types arrive by a query of their own, so the arrow key has to wait until there is a second
  // row to go to.
  await screen.findByRole('option', { name: 'People' })
  fireEvent.keyDown(field, { key: 'ArrowDown' })
  expect(told()?.textContent).toBe('People')
})
