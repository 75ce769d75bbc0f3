import type { WordText } from './word-to-html'
import type { WordAnswer, WordQuestion } from './word-to-html.worker'

/** Keeps the worker for the next file: after its first conversion it is more than twice as fast. */
const WORKER_IDLE_MS = 60_000

let worker: Worker | undefined
let idleTimer: ReturnType<typeof setTimeout> | undefined
let lastConversion: Promise<unknown> = Promise.resolve()

/** Converts in a worker, and to object URLs of images, since a novel would freeze the window for seconds. */
export async function convertWordFile(bytes: Uint8Array, isStory: boolean): Promise<WordText> {
  // unit tests have no workers
  if (import.meta.env.MODE === 'test')
    return (await import('./word-to-html')).wordToHtml(bytes, isStory)
  const conversion = lastConversion.then(() => askWorker({ bytes, isStory }))
  lastConversion = conversion.catch(() => {})
  const answer = await conversion
  if ('failure' in answer) throw new Error(answer.failure)
  let { html, isDamaged, pictures } = answer
  for (const [name, picture] of pictures) {
    html = html.replace(name, URL.createObjectURL(picture))
  }
  return { html, isDamaged }
}

/** Starts the worker while the writer still chooses a file. */
export function prepareWordConverter(): void {
  if (worker) return
  startWorker()
  endWhenIdle()
}

function startWorker(): Worker {
  worker = new Worker(new URL('./word-to-html.worker.ts', import.meta.url), { type: 'module' })
  worker.onerror = endWorker
  return worker
}

function endWhenIdle(): void {
  idleTimer = setTimeout(endWorker, WORKER_IDLE_MS)
}

/** One file at a time: answers carry no id. */
function askWorker(question: WordQuestion): Promise<WordAnswer> {
  clearTimeout(idleTimer)
  const asked = worker ?? startWorker()
  return new Promise(resolve => {
    asked.onmessage = ({ data }) => {
      endWhenIdle()
      resolve(data)
    }
    asked.onerror = ({ message }) => {
      endWorker()
      resolve({ failure: message || 'The Word converter stopped' })
    }
    asked.postMessage(question)
  })
}

function endWorker(): void {
  worker?.terminate()
  worker = undefined
}
