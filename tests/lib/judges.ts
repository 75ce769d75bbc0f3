import { judges, missingPackages } from '../../scripts/lib/judges.mjs'

/**
 * For `describe.skipIf(lacksJudges('qpdf', 'poppler'))`. With `CI=true` a missing judge fails the
 * run; elsewhere the tests are skipped with a sentence that says what to install.
 */
export function lacksJudges(...names: (keyof typeof judges)[]): boolean {
  const missing = missingPackages(names.map(name => judges[name]))
  if (missing.length === 0) return false
  const advice = `run: sudo apt-get install ${missing.join(' ')}`
  if (process.env.CI === 'true') throw new Error(`These tests need other programs; ${advice}`)
  console.warn(`Some tests are skipped, since they need other programs; ${advice}`)
  return true
}
