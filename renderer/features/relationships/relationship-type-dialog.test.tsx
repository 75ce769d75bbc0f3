// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { RelationshipTypeDialog } from './relationship-type-dialog'

test('a type comes back from the trash only by its own button, takes over what was typed, and keeps the rest', async () => {
  const [restoreDeletedItem, updateRelationshipType] = [vi.fn(), vi.fn()]
  const api = {
    createRelationshipType: () => Promise.reject(new Error('This name already exists')),
    getDeletedItems: async () => [
      { type: 'label', id: 3, name: 'Parent' },
      { type: 'relationshipType', id: 7, name: 'parent' },
    ],
    restoreDeletedItem,
    updateRelationshipType,
  }
  Object.assign(window, { api })
  const [save, close] = [vi.fn(), vi.fn()]
  render(
    <QueryClientProvider client={new QueryClient()}>
      <RelationshipTypeDialog projectId={1} initialName="Parent" onSaved={save} onClose={close} />
    </QueryClientProvider>,
  )
  const [forward] = screen.getAllByPlaceholderText(/^e\.g\./)
  fireEvent.change(forward!, { target: { value: 'Mother of' } })
  const create = () => fireEvent.click(screen.getByRole('button', { name: 'Create type' }))
  const findRestore = () => screen.findByRole('button', { name: 'Restore “parent”' })
  create()
  await findRestore()
  // the second click of a double one
  create()
  await findRestore()
  expect(restoreDeletedItem).not.toHaveBeenCalled()

  const name = screen.getByRole('textbox', { name: 'Type name' })
  fireEvent.change(name, { target: { value: '' } })
  create()
  await screen.findByText('Name is required')
  expect(screen.queryByRole('button', { name: /^Restore/ })).toBeNull()

  fireEvent.change(name, { target: { value: 'Parent' } })
  create()
  fireEvent.click(await findRestore())
  await vi.waitFor(() => expect(close).toHaveBeenCalledOnce())
  expect(restoreDeletedItem.mock.lastCall).toEqual([{ id: 7, entityType: 'relationshipType' }])
  expect(updateRelationshipType.mock.lastCall).toEqual([
    7,
    { name: 'Parent', source_label: 'Mother of' },
  ])
  expect(save.mock.lastCall).toEqual([{ id: 7 }])
})
