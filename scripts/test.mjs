import { mkdirSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { buildProgram } from './lib/build.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { projectFolder, run } from './lib/run.mjs'
import { say } from './lib/say.mjs'

await ensurePackages()
await buildProgram()

say('running the tests, those that drive the real program last')
const resultFile = join(projectFolder, 'dist', 'test-results.json')
mkdirSync(join(projectFolder, 'dist'), { recursive: true })
rmSync(resultFile, { force: true })
const vitest = join(projectFolder, 'node_modules', 'vitest', 'vitest.mjs')
const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${resultFile}`]
process.exitCode = await run(process.execPath, [
  vitest,
  'run',
  ...reporters,
  ...process.argv.slice(2),
])

const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(resultFile, 'utf8'))
console.log(`${numPassedTests} passed, ${numFailedTests} failed`)
