/*
 * Runs the chosen benchmarks one after another, prints their figures and sets exit code 1 when one
 * fails or exceeds a limit.
 */
import { namedModules, readArguments } from './lib/named-modules.mjs'

const { names, json } = readArguments(process.argv.slice(2))

for await (const { name: each, module } of namedModules('bench', 'bench', names)) {
  const { limit, otherLimits = {}, measure } = module.default
  const measured = await measure().catch(error => console.error(`${each}: failed`, error))
  if (!measured) {
    process.exitCode = 1
    continue
  }
  const result = { name: each, ratio: measured.ratio, limit, ...measured }
  if (json) console.log(JSON.stringify(result))
  else console.log(`${each}: ${measured.ratio.toFixed(2)} (at most ${limit})`, measured)
  // The main limit is checked like the others: with a limit of 1.5, a ratio of 1.5 passes and 1.51
  // fails.
  const limits = Object.entries({ ratio: limit, ...otherLimits })
  if (limits.some(([figure, most]) => measured[figure] > most)) process.exitCode = 1
}
process.exit()
