import type { WordAnswer } from './word-to-html.worker'

/** The HTML of a Word file, made in a worker: a novel would freeze the window for seconds. */
export async function convertWordFile(bytes: Uint8Array): Promise<string> {
  // unit tests have no workers
  if (import.meta.env.MODE === 'test') return (await import('./word-to-html')).wordToHtml(bytes)
  const worker = new Worker(new URL('./word-to-html.worker.ts', import.meta.url), {
    type: 'module',
  })
  try {
    const answer = await new Promise<WordAnswer>(resolve => {
      worker.onmessage = ({ data }) => resolve(data)
      worker.onerror = ({ message }) =>
        resolve({ failure: message || 'The Word converter stopped' })
      worker.postMessage(bytes)
    })
    if ('failure' in answer) throw new Error(answer.failure)
    return answer.html
  } finally {
    worker.terminate()
  }
}
