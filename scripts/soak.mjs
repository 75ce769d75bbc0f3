/*
 * Runs the named soak modules one after another, each for a number of events, and prints the seed
 * so that a failing run can be repeated.
 */
import { namedModules, readArguments } from './lib/named-modules.mjs'
import { giveUp } from './lib/say.mjs'

const { names, times, seed = Date.now() % 1_000_000 } = readArguments(process.argv.slice(2))

for await (const { name: each, module } of namedModules('tests/soak', 'soak', names)) {
  const { usualTimes, run } = module.default
  const count = Number(times ?? usualTimes)
  if (!Number.isInteger(count) || count < 1)
    giveUp(`--times takes a number of events, not "${times}"`)
  console.log(`${each}: ${count} times, seed ${seed}`)
  try {
    await run({ times: count, seed: Number(seed) })
    console.log(`${each}: nothing was lost`)
  } catch (error) {
    console.error(`${each}: failed with seed ${seed}`, error)
    // Later modules still run after a failure, and the exit code reports it.
    process.exitCode = 1
  }
}
process.exit()
