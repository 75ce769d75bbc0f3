import { messageOf } from '@shared/utils/message-of'
import { type WordText, wordToHtml } from './word-to-html'

export type WordAnswer =
  (WordText & { readonly pictures: ReadonlyMap<string, Blob> }) | { readonly failure: string }

addEventListener('message', async ({ data }: MessageEvent<Uint8Array>) => {
  const pictures = new Map<string, Blob>()
  const namePicture = (picture: Blob) => {
    // random, so that no text of the file can match it
    const name = `picture-${crypto.randomUUID()}`
    pictures.set(name, picture)
    return name
  }
  const answer: WordAnswer = await wordToHtml(data, namePicture).then(
    text => ({ ...text, pictures }),
    error => ({ failure: messageOf(error) }),
  )
  postMessage(answer)
})
