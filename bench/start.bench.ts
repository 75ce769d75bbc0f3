/*
 * Launches a desktop program for each run and waits until a given sign turns up in its output. The
 * blank program is built first, then startUntil serves both sides, with the same environment and
 * under the very executable that runs this bench. Paths are resolved from the working directory,
 * where `dist` must have been built already.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { removeProfile } from '../packages/desktop-shell/src/browser/remove-profile'
import { setUpWorkspace } from '../tests/lib/program'
import { type Benchmark, compare } from './lib/compare'

/**
 * From the launch until the writer sees the first screen, over a program in the same shell that shows
 * one word.
 */
export default {
  limit: 1.95,
  async measure() {
    const folder = mkdtempSync(join(tmpdir(), 'larkspine-start-'))
    const userData = join(folder, 'user')
    setUpWorkspace({ userData, workspace: join(folder, 'Books') })
    const blankProgram = await buildBlankProgram(folder)
    try {
      return await compare({
        subject: () => startUntil('First painted frame', [resolve('dist/main/main.js')], userData),
        baseline: () => startUntil('first paint', blankProgram, userData),
        rounds: 9,
      })
    } finally {
      await removeProfile(folder)
    }
  },
} satisfies Benchmark

async function buildBlankProgram(folder: string): Promise<readonly string[]> {
  const { buildTool } = await import(resolve('scripts/lib/build.mjs'))
  const program = await buildTool('bench/lib/blank-program.ts')
  const pages = join(folder, 'pages')
  mkdirSync(pages)
  writeFileSync(join(pages, 'index.html'), '<!doctype html><title>Blank</title>Blank')
  // The script comes first, as in the other command; the rest are its arguments.
  return [program, join(folder, 'blank'), pages, resolve('dist/preload/preload.js')]
}

/** Waits until the program has printed this. Returns a function that ends the program. */
async function startUntil(sign: string, command: readonly string[], userData: string) {
  const child = spawn(process.execPath, command, {
    stdio: ['ignore', 'pipe', 'inherit'],
    env: {
      ...process.env,
      LARKSPINE_USER_DATA_DIR: userData,
      LARKSPINE_DEBUG: '1',
      LARKSPINE_E2E_HEADLESS: '1',
    },
  })
  let output = ''
  // Leaving the loop would by default destroy the stream. It has to stay open for a child that
  // goes on printing.
  for await (const chunk of child.stdout.iterator({ destroyOnReturn: false })) {
    output += chunk
    // Looks through all the output so far, since a sign can be split over two chunks.
    if (output.includes(sign)) break
  }
  // Reads on and drops what comes, as a full pipe could stall the child.
  child.stdout.resume()
  return async () => {
    // Listens before the kill, so that the exit cannot be missed.
    const ended = once(child, 'exit')
    child.kill()
    await ended
  }
}
