/** One line that the main process writes into its start-up log. */
export function markStartup(step: string, since?: number): void {
  const duration = since === undefined ? '' : ` ${(performance.now() - since).toFixed(1)} ms`
  console.info(`[STARTUP] ${step}${duration}`)
}

export async function timedStep<Result>(step: string, run: () => Result): Promise<Awaited<Result>> {
  const start = performance.now()
  const result = await run()
  markStartup(step, start)
  return result
}
