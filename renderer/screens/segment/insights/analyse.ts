import type { AnalysisRequest } from './analysis-worker'

/** Asks a worker of its own, which ends with its answer or with the signal. */
export function analyse<Reply>(request: AnalysisRequest, signal: AbortSignal): Promise<Reply> {
  signal.throwIfAborted()
  const worker = new Worker(new URL('./analysis-worker.ts', import.meta.url), { type: 'module' })
  return new Promise<Reply>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data)
    worker.onerror = () => reject(new Error('The text could not be analysed'))
    signal.addEventListener('abort', () => reject(signal.reason))
    worker.postMessage(request)
  }).finally(() => worker.terminate())
}
