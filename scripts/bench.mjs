import { namedModules, readArguments } from './lib/named-modules.mjs'

const { name, json } = readArguments(process.argv.slice(2))

for await (const { name: each, module } of namedModules('bench', 'bench', name)) {
  const { limit, measure } = module.default
  const measured = await measure()
  const result = { name: each, ratio: measured.ratio, limit, ...measured }
  if (json) console.log(JSON.stringify(result))
  else console.log(`${each}: ${measured.ratio.toFixed(2)} (at most ${limit})`, measured)
  if (measured.ratio > limit) process.exitCode = 1
}
process.exit()
