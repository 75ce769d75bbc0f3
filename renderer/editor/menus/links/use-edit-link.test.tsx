// @vitest-environment happy-dom
import { createQueryClient } from '@pages/foundation/data/query-client'
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { openEditor, textNode } from '../../testing/open-editor'
import { externalLinkAttributes } from './link-attributes'
import { useEditLink } from './use-edit-link'

it('leaves the link of another book as it is, of which a draft here holds a copy', async () => {
  const values = { title: 'Tides', url: 'https://moved.test/', note: '' }
  const getProjectExternalLinks = vi.fn(async () => [])
  const updateExternalLink = vi.fn()
  const createExternalLink = vi.fn(async () => ({ id: 7, ...values }))
  vi.stubGlobal('api', { getProjectExternalLinks, updateExternalLink, createExternalLink })
  const copied = { id: 6, title: 'Tides', url: 'https://tides.test/' }
  const marks = [{ type: 'link', attrs: externalLinkAttributes(copied) }]
  const editor = openEditor([{ type: 'paragraph', content: [{ ...textNode('tides'), marks }] }])
  const link = {
    kind: 'external',
    href: copied.url,
    title: copied.title,
    externalLinkId: copied.id,
  } as const
  const { result } = renderHook(() => useEditLink(editor, 1, link, () => {}), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={createQueryClient()}>{children}</QueryClientProvider>
    ),
  })
  await waitFor(() => expect(getProjectExternalLinks).toHaveBeenCalled())
  await result.current.save(values, () => {})
  expect(updateExternalLink).not.toHaveBeenCalled()
  expect(JSON.stringify(editor.getJSON())).toMatch(/"data-external-link-id":"7".*moved\.test/)
})
