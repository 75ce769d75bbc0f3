/*
 * Converts Word files off the main thread, answering a question with HTML plus the pictures its
 * `src` names stand for, or with a failure message.
 */
import { messageOf } from '@shared/utils/message-of'
import { type WordText, wordToHtml } from './word-to-html'

export type WordAnswer =
  (WordText & { readonly pictures: ReadonlyMap<string, Blob> }) | { readonly failure: string }

export type WordQuestion = { readonly bytes: Uint8Array; readonly isStory: boolean }

addEventListener('message', async ({ data }: MessageEvent<WordQuestion>) => {
  // Made anew per message, so one file's pictures never reach another's answer.
  const pictures = new Map<string, Blob>()
  const namePicture = (picture: Blob) => {
    // random, so that no text of the file can match it
    const name = `picture-${crypto.randomUUID()}`
    pictures.set(name, picture)
    return name
  }
  // A rejection becomes a value here, so `postMessage` still runs.
  const answer: WordAnswer = await wordToHtml(data.bytes, data.isStory, namePicture).then(
    text => ({ ...text, pictures }),
    error => ({ failure: messageOf(error) }),
  )
  postMessage(answer)
})
