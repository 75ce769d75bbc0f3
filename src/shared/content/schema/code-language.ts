/**
 * One class name at most. A pasted language may hold spaces, and "x fixed inset-0" would apply the
 * page's own utility classes.
 */
export function codeLanguageClass(language: unknown): string | undefined {
  const name = typeof language === 'string' ? /\S+/.exec(language)?.[0] : undefined
  return name && `language-${name}`
}
