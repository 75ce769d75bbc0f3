// @vitest-environment happy-dom
import { doc, paragraph } from '@shared/content/testing/documents'
import { afterEach, expect, it, vi } from 'vitest'
import { exportDocument } from './export-document'

afterEach(() => vi.unstubAllGlobals())

it('Markdown is saved also when nobody can say who has written it', async () => {
  const saveExportFile = vi.fn(async () => '/Ebb.md')
  vi.stubGlobal('api', {
    getSetup: () => Promise.reject(new Error('The settings could not be read.')),
    getSpellCheckLanguage: async () => 'en-GB',
    saveExportFile,
  })
  const content = doc(paragraph('The tide went out.'))
  expect(await exportDocument('Markdown', { title: 'Ebb', content })).toBe('/Ebb.md')
  expect(saveExportFile).toHaveBeenCalledWith(
    expect.objectContaining({ contents: ['The tide went out.\n'] }),
  )
})
