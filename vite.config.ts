import { fileURLToPath } from 'node:url'
import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vitest/config'
import { aliases } from './scripts/lib/aliases.mjs'
import { helpTitles } from './scripts/lib/help-titles.mjs'
import { iconModules } from './scripts/lib/icons/icon-modules.mjs'
import { licenseNotices } from './scripts/lib/license-notices.mjs'
import { paintAtOnce } from './scripts/lib/paint-at-once.mjs'
import { plainFontNames } from './scripts/lib/plain-font-names.mjs'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** They start browsers, and may take their time. */
const programTests = [
  'tests/**/*.test.ts',
  'packages/desktop-shell/src/{shell,network-change}.test.ts',
]

/** On a slow machine the build would tell everybody which of its parts took longest. */
const checks = { pluginTimings: false }

/** The pages and all tests; the main process is bundled by `scripts/lib/build.mjs`. */
export default defineConfig({
  root: folder('./renderer'),
  base: './',
  plugins: [
    react(),
    tailwind(),
    plainFontNames(),
    iconModules(),
    licenseNotices(),
    helpTitles(),
    paintAtOnce(),
  ],
  worker: { format: 'es', plugins: () => [iconModules()], rolldownOptions: { checks } },
  resolve: { alias: aliases },
  build: {
    outDir: folder('./dist/pages'),
    emptyOutDir: true,
    target: 'chrome120',
    // what counts is the first page, which the build weighs
    chunkSizeWarningLimit: 20_000,
    rolldownOptions: {
      input: [folder('./renderer/index.html'), folder('./renderer/setup.html')],
      checks,
    },
  },
  test: {
    root: folder('.'),
    // a page that scrolls or saves on a busy machine is not done within the usual second
    expect: { poll: { timeout: 120_000 } },
    projects: [
      {
        extends: true,
        test: {
          name: 'units',
          include: ['{src,renderer,packages,scripts}/**/*.test.{ts,tsx}'],
          exclude: programTests,
          globalSetup: folder('./scripts/lib/icons/prepare-icons.mjs'),
          setupFiles: folder('./scripts/lib/prepare-page-tests.mjs'),
          // hundreds run at once: a machine that is busy besides needs its time
          testTimeout: 300_000,
          hookTimeout: 300_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'program',
          include: programTests,
          // after the others, and no more at once than the browsers leave room for
          sequence: { groupOrder: 1 },
          maxWorkers: '50%',
          // each step has a limit of its own; these only end what hangs for ever
          testTimeout: 1_800_000,
          hookTimeout: 1_800_000,
        },
      },
    ],
  },
})
