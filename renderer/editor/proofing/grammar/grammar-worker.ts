import { createGrammarLinter } from './grammar-linter'
import type { GrammarReply, GrammarRequest } from './grammar-messages'

const lint = createGrammarLinter()

addEventListener('message', async ({ data }: MessageEvent<GrammarRequest & { id: number }>) => {
  const reply: GrammarReply = await lint(data).then(
    issues => ({ id: data.id, issues }),
    () => ({ id: data.id, error: 'Harper could not check this passage.' }),
  )
  postMessage(reply)
})
