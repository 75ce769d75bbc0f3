// @vitest-environment happy-dom
import { createQueryClient } from '@pages/foundation/data/query-client'
import { LABEL_SCOPE_CONFLICT_CODE } from '@shared/labels/label-scope-conflict'
import { QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { EditTagDialog } from './edit-tag-dialog'

it('returns to what was typed when the writer refuses to take the tag off its entities', async () => {
  const tag = { id: 4, name: 'Tide', color: '#123456', scopes: ['unscoped'] }
  const conflict = { ok: false, code: LABEL_SCOPE_CONFLICT_CODE, totalAffected: 0, conflicts: [] }
  Object.assign(window, {
    api: { getProjectLabels: async () => [tag], updateLabel: async () => conflict },
  })
  const close = vi.fn()
  render(
    <QueryClientProvider client={createQueryClient()}>
      <EditTagDialog projectId={1} labelId={4} onClose={close} />
    </QueryClientProvider>,
  )
  fireEvent.change(await screen.findByRole('textbox'), { target: { value: 'Ebb' } })
  fireEvent.click(screen.getByRole('button', { name: 'Save changes' }))
  await screen.findByText(/scope/i, { selector: 'h2' })
  fireEvent.click(screen.getByRole('button', { name: 'Cancel' }))
  expect(await screen.findByRole('textbox')).toHaveProperty('value', 'Ebb')
  expect(close).not.toHaveBeenCalled()
})
