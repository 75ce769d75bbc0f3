/*
 * Runs the documents soak 200 times from seed 1, with console.error silenced.
 */
import { it, vi } from 'vitest'
import documents from './soak/documents.soak'

it('stores or refuses whatever a page sends for a document, and a second save changes nothing', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await documents.run({ times: 200, seed: 1 })
})
