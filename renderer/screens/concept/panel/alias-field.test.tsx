// @vitest-environment happy-dom
import { discardTyping } from '@pages/workspace/typing/typed-ahead'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { AliasField } from './alias-field'
import { AliasesSection } from './aliases-section'

/**
 * One spy serves all renders in the file and is never cleared here. The last test counts its calls
 * exactly, so an earlier test that adds an alias through AliasesSection would break that count.
 */
const add = vi.hoisted(() => vi.fn(async () => {}))
vi.mock('@pages/foundation/data/concepts/concept-aliases', () => ({
  useAddConceptAlias: () => ({ mutateAsync: add }),
  useUpdateConceptAlias: () => ({ mutateAsync: vi.fn() }),
  useDeleteConceptAlias: () => ({ mutateAsync: vi.fn(), isPending: false }),
  useConceptAliasUsage: () => vi.fn(),
}))

// Pressing Enter goes through typeMeanwhile with the path of concept 1. That state is kept by
// path, outside the rendered tree, so unmounting is not enough to keep it from the next test.
afterEach(() => {
  cleanup()
  // no text is there to take what follows Enter
  discardTyping('/concepts/1')
})

// Each row names what happens between typing and unmounting, and every name that should have been
// stored by the end. The Enter row guards against storing twice, once for the submit and once for
// the unmount.
it.each([
  ['nothing more', undefined, ['Old Ben']],
  ['Enter', () => fireEvent.submit(screen.getByRole('textbox')), ['Old Ben']],
  ['Escape', () => fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Escape' }), []],
])('an alias whose page closes after %s', (_, act, stored) => {
  const onSave = vi.fn(async () => {})
  const page = render(<AliasField conceptId={1} name="" onSave={onSave} onClose={() => {}} />)
  // The double space and the one at the end are deliberate: the expected "Old Ben" shows that the
  // text is tidied before it reaches onSave.
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Old  Ben ' } })
  act?.()
  page.unmount()
  // Flattening joins the arguments of all calls, so a second save would give two names and fail.
  expect(onSave.mock.calls.flat()).toEqual(stored)
})

it('leads back to an alias that is refused after Enter', async () => {
  const onSave = () => Promise.reject(new Error('Too long'))
  render(<AliasField conceptId={1} name="" onSave={onSave} onClose={() => {}} />)
  const field = screen.getByRole('textbox')
  fireEvent.change(field, { target: { value: 'Old Ben' } })
  fireEvent.submit(field)
  // This has to be checked before anything is awaited: the focus leaves the field at once, and
  // comes back only after the rejection has been handled.
  expect(document.activeElement).not.toBe(field)
  await screen.findByRole('alert')
  expect(document.activeElement).toBe(field)
})

it('keeps the focus after "Edit", which went to a button used before', async () => {
  const frame = { id: 'aliases', collapsed: false, onToggleCollapsed: () => {} }
  const concept = { id: 1, aliases: [{ id: 7, name: 'Old Ben' }] }
  render(<AliasesSection concept={concept as never} frame={frame as never} onChange={() => {}} />)
  const press = async (button: HTMLElement) => {
    // fireEvent.click does not move the focus as a real press does, so the button is focused
    // first. Each step has its own async act, which lets the popups finish their updates before
    // the next one.
    await act(async () => button.focus())
    await act(async () => fireEvent.click(button))
  }
  const help = screen.getByRole('button', { name: 'How aliases work' })
  await press(help)
  await press(help)
  await press(screen.getByRole('button', { name: 'Options for alias Old Ben' }))
  await press(await screen.findByRole('menuitem', { name: 'Edit' }))
  expect(document.activeElement).toBe(screen.getByLabelText('Another name'))
})

it('stores a half-written alias when another is begun, and takes the letters for that one', () => {
  const frame = { id: 'aliases', collapsed: false, onToggleCollapsed: () => {} }
  const concept = { aliases: [] }
  render(<AliasesSection concept={concept as never} frame={frame as never} onChange={() => {}} />)
  const plus = screen.getByRole('button', { name: 'Add an alias' })
  fireEvent.click(plus)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Old Ben' } })
  // Moves the focus out of the field, as a real click on the button would.
  plus.focus()
  fireEvent.click(plus)
  // The name comes from the first field, which stores it while it unmounts to make room for the
  // second.
  expect(add.mock.calls).toEqual([['Old Ben']])
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('')
  expect(document.activeElement).toBe(screen.getByRole('textbox'))
})
