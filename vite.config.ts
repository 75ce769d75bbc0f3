import { fileURLToPath } from 'node:url'
import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vitest/config'
import { aliases } from './scripts/lib/aliases.mjs'
import { iconModules } from './scripts/lib/icons/icon-modules.mjs'
import { plainFontNames } from './scripts/lib/plain-font-names.mjs'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** The pages and all tests; the main process is bundled by `scripts/lib/build.mjs`. */
export default defineConfig({
  root: folder('./renderer'),
  base: './',
  plugins: [react(), tailwind(), plainFontNames(), iconModules()],
  worker: { format: 'es', plugins: () => [iconModules()] },
  resolve: { alias: aliases },
  build: {
    outDir: folder('./dist/pages'),
    emptyOutDir: true,
    target: 'chrome120',
    rolldownOptions: { input: [folder('./renderer/index.html'), folder('./renderer/setup.html')] },
  },
  test: {
    root: folder('.'),
    projects: [
      {
        extends: true,
        test: {
          name: 'units',
          include: ['{src,renderer,packages,scripts}/**/*.test.{ts,tsx}'],
          testTimeout: 20_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'program',
          include: ['tests/**/*.test.ts'],
          fileParallelism: false,
          testTimeout: 180_000,
          hookTimeout: 120_000,
        },
      },
    ],
  },
})
