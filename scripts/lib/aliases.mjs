/*
 * Maps import prefixes to places in the project for the bundler. The first match wins, so the
 * longer desktop-shell name precedes the shorter.
 */
import { fileURLToPath } from 'node:url'

/**
 * Keeps a trailing slash, which the patterns need: they swallow the one after the prefix.
 */
const folder = path => fileURLToPath(new URL(`../../${path}`, import.meta.url))

/** The names under which one room imports another; `tsconfig.json` has the same list under `paths`. */
export const aliases = [
  {
    find: '@desktop-shell/page',
    replacement: folder('packages/desktop-shell/src/in-page/main-process.ts'),
  },
  { find: '@desktop-shell', replacement: folder('packages/desktop-shell/src/index.ts') },
  { find: /^@shared\//, replacement: folder('src/shared/') },
  { find: /^@main\//, replacement: folder('src/main/') },
  { find: /^@pages\//, replacement: folder('renderer/') },
  { find: /^@themes\//, replacement: folder('packages/themes/src/') },
  { find: /^@word-layout\//, replacement: folder('packages/word-layout/src/') },
  { find: /^@content\//, replacement: folder('packages/content/src/') },
]
