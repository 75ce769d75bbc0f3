/** The tokens of a built-in theme, as `built-in-themes.css` writes them. */
export function readBuiltInTokens(css: string, id: string): Record<string, string> {
  const block = new RegExp(`\\[data-theme="${id}"\\] \\{([^}]*)\\}`).exec(css)?.[1] ?? ''
  return Object.fromEntries(
    [...block.matchAll(/--([\w-]+): ([^;]+);/g)].map(([, key, value]) => [key, value]),
  )
}
