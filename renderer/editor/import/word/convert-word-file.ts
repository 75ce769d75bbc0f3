import type { WordAnswer } from './word-to-html.worker'

/** A worker that has converted once is more than twice as fast, so it waits a while for the next file. */
const WORKER_IDLE_MS = 60_000

let worker: Worker | undefined
let idleTimer: ReturnType<typeof setTimeout> | undefined
let lastConversion: Promise<unknown> = Promise.resolve()

/**
 * The HTML of a Word file, made in a worker: a novel would freeze the window for seconds. Its pictures
 * are object URLs, since they would do the same as part of the text.
 */
export async function convertWordFile(bytes: Uint8Array): Promise<string> {
  // unit tests have no workers
  if (import.meta.env.MODE === 'test') return (await import('./word-to-html')).wordToHtml(bytes)
  const conversion = lastConversion.then(() => askWorker(bytes))
  lastConversion = conversion.catch(() => {})
  const answer = await conversion
  if ('failure' in answer) throw new Error(answer.failure)
  let { html } = answer
  for (const [name, picture] of answer.pictures) {
    html = html.replace(name, URL.createObjectURL(picture))
  }
  return html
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
function askWorker(bytes: Uint8Array): Promise<WordAnswer> {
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
    asked.postMessage(bytes)
  })
}

function endWorker(): void {
  worker?.terminate()
  worker = undefined
}
