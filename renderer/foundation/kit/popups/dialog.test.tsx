// @vitest-environment happy-dom
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from '../menus/context-menu'
import { Dialog, DialogContent, DialogFooter, DialogTitle } from './dialog'
import { isTopDialogWrittenIn } from './dialog-drafts'

test('a press outside closes the dialog on top, but none that was written in', () => {
  // The mocks change no state, so a dialog that asks to close stays on the page and can be pressed
  // again.
  const close = { note: vi.fn(), question: vi.fn() }
  // The empty footer is needed: typed text counts as a draft only in a dialog with a form or a
  // footer.
  const page = (isAsking: boolean) => (
    <>
      <Dialog open onOpenChange={close.note}>
        <DialogContent>
          <DialogTitle>Note</DialogTitle>
          <textarea />
          <DialogFooter />
        </DialogContent>
      </Dialog>
      <Dialog open={isAsking} onOpenChange={close.question}>
        <DialogContent>
          <DialogTitle>Question</DialogTitle>
        </DialogContent>
      </Dialog>
    </>
  )
  const pressOutside = () => {
    // Backdrops stand in the order in which the dialogs opened, so the last belongs to the
    // topmost.
    const backdrop = [...document.querySelectorAll('.backdrop')].at(-1)!
    // `fireEvent` sends just the event it names, so the parts of a press are sent one by one.
    fireEvent.pointerDown(backdrop)
    fireEvent.mouseDown(backdrop)
    fireEvent.click(backdrop)
  }
  const { rerender } = render(page(false))
  pressOutside()
  expect(close.note).toHaveBeenCalledOnce()
  // The input event is what sets `data-typed` on the field; a value set without it would not count
  // as written.
  fireEvent.input(screen.getByRole('textbox'), { target: { value: 'Since the flood' } })
  pressOutside()
  // Still the one call from before the typing: `Dialog` cancelled this press instead of passing it
  // on.
  expect(close.note).toHaveBeenCalledOnce()
  rerender(page(true))
  pressOutside()
  // The draft is still there, but in the note below. The question on top holds no field, so it may
  // close.
  expect(close.question).toHaveBeenCalledOnce()
})

test('a dialog is out of the way while it is saved, and opens again with what was typed', async () => {
  // `isSaving` is `false` here and not absent, since a dialog keeps its fields while hidden only
  // if the prop is given.
  const page = (isSaving: boolean) => (
    <Dialog open isSaving={isSaving}>
      <DialogContent>
        <input aria-label="Colour" />
        <input aria-label="Name" />
        <DialogFooter />
      </DialogContent>
    </Dialog>
  )
  const { rerender } = render(page(false))
  const name = screen.getByLabelText<HTMLInputElement>('Name')
  // The second field, because focus on the first after reopening would not show that the last
  // place was remembered.
  act(() => name.focus())
  fireEvent.input(name, { target: { value: 'Rival' } })
  rerender(page(true))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  rerender(page(false))
  expect(name.value).toBe('Rival')
  await waitFor(() => expect(document.activeElement).toBe(name))
  // The mark is an attribute of the kept element, so it outlasts the hiding just as the value
  // does.
  expect(isTopDialogWrittenIn()).toBe(true)
})

test('the right button in the field of a dialog opens no menu of the card behind it', () => {
  // The dialog is drawn in a portal, but React events bubble along the component tree, so a right
  // click in its field would reach the trigger of the card.
  const { getByLabelText, getByText, queryByRole } = render(
    <ContextMenu>
      <ContextMenuTrigger>
        Card
        <Dialog open>
          <DialogContent>
            <input aria-label="Tag name" />
          </DialogContent>
        </Dialog>
      </ContextMenuTrigger>
      <ContextMenuContent>Open segment</ContextMenuContent>
    </ContextMenu>,
  )
  // not prevented: the field has a menu of its own
  expect(fireEvent.contextMenu(getByLabelText('Tag name'))).toBe(true)
  expect(queryByRole('menu')).toBeNull()
  fireEvent.contextMenu(getByText('Card'))
  expect(queryByRole('menu', { hidden: true })).not.toBeNull()
})

/**
 * The selected part of the field's text; a mere caret gives an empty string.
 */
const selectionOf = (field: HTMLElement) => {
  const { value, selectionStart, selectionEnd } = field as HTMLInputElement
  return value.slice(selectionStart!, selectionEnd!)
}

test('the name that a dialog opens with is selected, and what is chosen later stays as it is', async () => {
  const { findByLabelText, getByLabelText } = render(
    <Dialog open>
      <DialogContent>
        <input aria-label="Name" defaultValue="New Folder" />
        <input aria-label="Place" defaultValue="Slack Water" />
      </DialogContent>
    </Dialog>,
  )
  const name = await findByLabelText('Name')
  await waitFor(() => expect(document.activeElement).toBe(name))
  expect(selectionOf(name)).toBe('New Folder')
  const place = getByLabelText('Place')
  place.focus()
  // The focus had already been in the dialog, so this later field is not selected.
  expect(selectionOf(place)).toBe('')
})

test('a name that the writer has begun in a search goes on in the dialog', async () => {
  const { findByLabelText } = render(
    <Dialog open>
      <DialogContent>
        <input aria-label="Name" data-typed defaultValue="Night" />
      </DialogContent>
    </Dialog>,
  )
  const name = (await findByLabelText('Name')) as HTMLInputElement
  await waitFor(() => expect(document.activeElement).toBe(name))
  expect(selectionOf(name)).toBe('')
  // The caret stands at 5, behind the last letter, so the next key adds to the name and replaces
  // nothing.
  expect(name.selectionStart).toBe('Night'.length)
})
