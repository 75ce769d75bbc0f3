/*
 * Turns the language name stored with a code block into the name of a highlight.js grammar, and
 * holds the dynamic imports that fetch those grammars. A stored name goes through
 * normalizeCodeLanguage first, and its result is the key into codeLanguageLoaders. The list
 * offered to the writer is separate from that table: it has HTML and XML as two choices, though
 * both are coloured by the xml grammar. A name in the list therefore has to be a key of the table,
 * an alias of one, or the plain text value.
 */
import { translate } from '@pages/foundation/texts/translate'
import type { LanguageFn } from 'highlight.js'

/**
 * Has no entry among the loaders, so a block with this name starts no import and stays uncoloured.
 */
export const PLAIN_TEXT = 'plaintext'

/** Short names, and what the highlighter calls them. */
export const CODE_LANGUAGE_ALIASES: ReadonlyMap<string, string> = new Map([
  ['js', 'javascript'],
  ['jsx', 'javascript'],
  ['ts', 'typescript'],
  ['tsx', 'typescript'],
  ['html', 'xml'],
  ['py', 'python'],
  ['sh', 'bash'],
  ['shell', 'shell'],
  ['yml', 'yaml'],
  ['cs', 'csharp'],
  ['rb', 'ruby'],
  ['md', 'markdown'],
])

/**
 * The default export is the grammar function that is registered with the highlighter.
 */
type Load = () => Promise<{ readonly default: LanguageFn }>

/** Each language is a file of its own, fetched when a text first uses it. */
export const codeLanguageLoaders: Readonly<Record<string, Load>> = {
  // The keys must be names as normalizeCodeLanguage returns them. An alias such as 'js' has no
  // entry here, so a lookup with the raw name finds no loader.
  bash: () => import('highlight.js/lib/languages/bash'),
  c: () => import('highlight.js/lib/languages/c'),
  cpp: () => import('highlight.js/lib/languages/cpp'),
  csharp: () => import('highlight.js/lib/languages/csharp'),
  css: () => import('highlight.js/lib/languages/css'),
  diff: () => import('highlight.js/lib/languages/diff'),
  go: () => import('highlight.js/lib/languages/go'),
  ini: () => import('highlight.js/lib/languages/ini'),
  java: () => import('highlight.js/lib/languages/java'),
  javascript: () => import('highlight.js/lib/languages/javascript'),
  json: () => import('highlight.js/lib/languages/json'),
  kotlin: () => import('highlight.js/lib/languages/kotlin'),
  latex: () => import('highlight.js/lib/languages/latex'),
  lua: () => import('highlight.js/lib/languages/lua'),
  markdown: () => import('highlight.js/lib/languages/markdown'),
  php: () => import('highlight.js/lib/languages/php'),
  python: () => import('highlight.js/lib/languages/python'),
  ruby: () => import('highlight.js/lib/languages/ruby'),
  rust: () => import('highlight.js/lib/languages/rust'),
  shell: () => import('highlight.js/lib/languages/shell'),
  sql: () => import('highlight.js/lib/languages/sql'),
  swift: () => import('highlight.js/lib/languages/swift'),
  typescript: () => import('highlight.js/lib/languages/typescript'),
  xml: () => import('highlight.js/lib/languages/xml'),
  yaml: () => import('highlight.js/lib/languages/yaml'),
}

/** What a writer can choose, by name. */
export const CODE_BLOCK_LANGUAGES = [
  {
    value: PLAIN_TEXT,
    // The others are proper names.
    get label() {
      // A getter translates at each read, where a plain property would fix the text when this
      // module loads.
      return translate('editor.codeBlock.plainText')
    },
  },
  { value: 'bash', label: 'Bash' },
  { value: 'c', label: 'C' },
  { value: 'csharp', label: 'C#' },
  { value: 'cpp', label: 'C++' },
  { value: 'css', label: 'CSS' },
  { value: 'diff', label: 'Diff' },
  { value: 'go', label: 'Go' },
  { value: 'html', label: 'HTML' },
  { value: 'ini', label: 'INI' },
  { value: 'java', label: 'Java' },
  { value: 'javascript', label: 'JavaScript' },
  { value: 'json', label: 'JSON' },
  { value: 'kotlin', label: 'Kotlin' },
  { value: 'latex', label: 'LaTeX' },
  { value: 'lua', label: 'Lua' },
  { value: 'markdown', label: 'Markdown' },
  { value: 'php', label: 'PHP' },
  { value: 'python', label: 'Python' },
  { value: 'ruby', label: 'Ruby' },
  { value: 'rust', label: 'Rust' },
  { value: 'shell', label: 'Shell' },
  { value: 'sql', label: 'SQL' },
  { value: 'swift', label: 'Swift' },
  { value: 'typescript', label: 'TypeScript' },
  { value: 'xml', label: 'XML' },
  { value: 'yaml', label: 'YAML' },
] as const

/**
 * Takes an attribute of any type: what is not a string counts as plain text. An unknown name comes
 * back in lower case, so callers still have to check that a loader exists.
 */
export function normalizeCodeLanguage(language: unknown): string {
  const name = typeof language === 'string' ? language.toLowerCase() : PLAIN_TEXT
  // One lookup is enough, since no alias leads to another: 'TSX' becomes 'tsx', then 'typescript'.
  return CODE_LANGUAGE_ALIASES.get(name) ?? name
}

/** The one among those that a stored name means, which may be short for it. */
export const offeredCodeLanguage = (name: string) =>
  CODE_BLOCK_LANGUAGES.find(({ value }) => value === name.toLowerCase()) ??
  CODE_BLOCK_LANGUAGES.find(({ value }) => value === normalizeCodeLanguage(name))
