import { parentPort } from 'node:worker_threads'
import { messageOf } from '@shared/utils/message-of'
import { createHunspellSpeller } from './hunspell-speller'
import type { SpellerReply, SpellerRequest } from './speller'

const speller = createHunspellSpeller()

parentPort?.on('message', async ({ method, argument }: SpellerRequest) => {
  const reply: SpellerReply = await speller[method](argument as never).then(
    result => ({ result }),
    error => ({ error: messageOf(error) }),
  )
  parentPort?.postMessage(reply)
})
