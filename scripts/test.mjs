/*
 * Prepares the browser, packages, judges and build that the tests need, then runs vitest with any
 * further arguments of the command line. Vitest reports to the console and to a JSON file, from
 * which the closing line takes its figures.
 */
import { mkdirSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { ensureBrowser } from './lib/browser.mjs'
import { buildProgram } from './lib/build.mjs'
import { ensureJudges } from './lib/judges.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { projectFolder, run } from './lib/run.mjs'
import { say } from './lib/say.mjs'

await ensureBrowser()
await ensurePackages()
await ensureJudges()
await buildProgram()

say('running the tests, those that drive the real program last')
const resultFile = join(projectFolder, 'dist', 'test-results.json')
mkdirSync(join(projectFolder, 'dist'), { recursive: true })
// Without this, a run that ends before writing its results would be summed up with the figures of
// the one before.
rmSync(resultFile, { force: true })
const vitest = join(projectFolder, 'node_modules', 'vitest', 'vitest.mjs')
const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${resultFile}`]
const command = [vitest, 'run', ...reporters, ...process.argv.slice(2)]
// building the pages has set this process to production, in which React can't be tested
const env = { ...process.env, NODE_ENV: 'test' }
process.exitCode = await run(process.execPath, command, { env })

const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(resultFile, 'utf8'))
console.log(`${numPassedTests} passed, ${numFailedTests} failed`)
