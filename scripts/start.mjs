import { buildProgram } from './lib/build.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { run } from './lib/run.mjs'

await ensurePackages()
await buildProgram()
process.exitCode = await run(process.execPath, ['--enable-source-maps', 'dist/main/main.js'])
