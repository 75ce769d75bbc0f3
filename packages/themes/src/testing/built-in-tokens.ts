import { readFileSync } from 'node:fs'

const css = readFileSync(new URL('../built-in-themes.css', import.meta.url), 'utf8')

/** The tokens of a built-in theme, as its style sheet writes them. */
export function readBuiltInTokens(id: string): Record<string, string> {
  const block = new RegExp(`\\[data-theme="${id}"\\] \\{([^}]*)\\}`).exec(css)?.[1] ?? ''
  return Object.fromEntries(
    [...block.matchAll(/--([\w-]+): ([^;]+);/g)].map(([, key, value]) => [key, value]),
  )
}
