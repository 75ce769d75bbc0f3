import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { aliases } from './aliases.mjs'
import { projectFolder } from './run.mjs'
import { say } from './say.mjs'

const distFolder = join(projectFolder, 'dist')

/** What each half of the program is made from, and the file that tells whether it is fresh. */
const halves = {
  main: ['src', 'packages', 'scripts/lib', 'package-lock.json'],
  pages: ['renderer', 'src', 'packages', 'scripts/lib', 'vite.config.ts', 'package-lock.json'],
}

function* filesBelow(path) {
  if (!existsSync(path)) return
  if (!statSync(path).isDirectory()) return yield path
  for (const entry of readdirSync(path).sort()) yield* filesBelow(join(path, entry))
}

function sourceDigest(sources) {
  const digest = createHash('sha256')
  for (const source of sources) {
    for (const file of filesBelow(join(projectFolder, source))) {
      digest.update(`${file.slice(projectFolder.length)}\n`).update(readFileSync(file))
    }
  }
  return digest.digest('hex')
}

/** The folders and files that a build reads. */
export const sourcePaths = [...new Set(Object.values(halves).flat())]

/** Builds what has changed since the last build. `forDebugging` keeps the pages readable, with source maps. */
export async function buildProgram({ forDebugging = false } = {}) {
  await buildWhenStale('main', buildMain)
  await buildWhenStale('pages', () => buildPages(forDebugging), forDebugging ? '-debug' : '')
}

async function buildWhenStale(half, build, variant = '') {
  const stamp = join(distFolder, `.${half}-sources`)
  const digest = sourceDigest(halves[half]) + variant
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === digest) return
  say(half === 'main' ? 'building the program' : 'building its pages')
  // a build that fails halfway must not pass for the one before it
  rmSync(stamp, { force: true })
  await build()
  writeFileSync(stamp, digest)
}

async function buildMain() {
  const entries = [
    'src/main/main.ts',
    'src/main/db/worker/database-worker.ts',
    'src/main/sync/worker/sync-worker.ts',
    'src/main/spelling/speller-worker.ts',
    'src/main/updates/unpack-worker.ts',
  ]
  await bundleForNode(entries, join(distFolder, 'main'))
  await bundlePageScript('src/preload/preload.ts', join(distFolder, 'preload'))
}

async function buildPages(forDebugging) {
  const { build } = await import('vite')
  await build({
    configFile: join(projectFolder, 'vite.config.ts'),
    logLevel: 'warn',
    build: forDebugging ? { sourcemap: true, minify: false } : {},
  })
}

/** Packages of many small files, which take Node longer to find than to read. */
const SCATTERED = ['drizzle-orm', 'zod', 'diff']

/** Bundles TypeScript files of ours for Node; most packages stay where they are installed. */
export async function bundleForNode(entries, outDir) {
  const { build } = await import('vite')
  await build({
    configFile: false,
    root: projectFolder,
    logLevel: 'warn',
    resolve: { alias: aliases },
    ssr: { noExternal: SCATTERED },
    build: {
      ssr: true,
      target: 'node20',
      outDir,
      emptyOutDir: true,
      minify: false,
      sourcemap: true,
      rolldownOptions: {
        input: Object.fromEntries(
          entries.map(entry => [basename(entry).replace(/\.ts$/, ''), join(projectFolder, entry)]),
        ),
        output: { entryFileNames: '[name].js', format: 'es' },
      },
    },
  })
}

/** Bundles a script that the shell runs in its pages before their own. */
export async function bundlePageScript(entry, outDir) {
  const { build } = await import('vite')
  const name = basename(entry).replace(/\.ts$/, '')
  await build({
    configFile: false,
    root: projectFolder,
    logLevel: 'warn',
    resolve: { alias: aliases },
    build: {
      target: 'chrome120',
      outDir,
      emptyOutDir: false,
      minify: false,
      lib: {
        entry: join(projectFolder, entry),
        formats: ['iife'],
        name: 'script',
        fileName: () => `${name}.js`,
      },
    },
  })
}

/** Bundles one tool of ours (a benchmark, a soak, a script) and returns the path of the file to run. */
export async function buildTool(entry) {
  const name = basename(entry).replace(/\.ts$/, '')
  const outDir = join(distFolder, 'tools', name)
  await bundleForNode([entry], outDir)
  return join(outDir, `${name}.js`)
}
