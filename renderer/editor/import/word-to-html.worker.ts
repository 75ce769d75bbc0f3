import { messageOf } from '@shared/utils/message-of'
import { loadWordReader, wordToHtml } from './word-to-html'

export type WordAnswer = { readonly html: string } | { readonly failure: string }

// Loads ahead. The first conversion loads it again, and reports a failure.
loadWordReader().catch(() => {})

addEventListener('message', async ({ data }: MessageEvent<Uint8Array>) => {
  const answer: WordAnswer = await wordToHtml(data).then(
    html => ({ html }),
    error => ({ failure: messageOf(error) }),
  )
  postMessage(answer)
})
