import type { createLowlight } from 'lowlight'
import { codeLanguageLoaders, normalizeCodeLanguage, PLAIN_TEXT } from './code-languages'

type Highlighter = ReturnType<typeof createLowlight>
type HighlightNode = ReturnType<Highlighter['highlight']>['children'][number]

/** A stretch of code and its classes, counted from the first character. */
export type CodeSpan = { readonly from: number; readonly to: number; readonly classes: string }

/** Shared by the page. Loaded with the first language, since most books have no code. */
let highlighter: Highlighter | null = null
const loading = new Map<string, Promise<void>>()

export const isCodeLanguageReady = (language: string) => highlighter?.registered(language) === true

/** Loads what a language needs. An unknown one needs nothing, and is shown plain. */
export async function ensureCodeLanguage(name: string): Promise<void> {
  const language = normalizeCodeLanguage(name)
  const load = codeLanguageLoaders[language]
  if (language === PLAIN_TEXT || !load || isCodeLanguageReady(language)) return
  const pending = loading.get(language) ?? register(language, load)
  loading.set(language, pending)
  try {
    await pending
  } finally {
    loading.delete(language)
  }
}

async function register(language: string, load: (typeof codeLanguageLoaders)[string]) {
  const [{ createLowlight }, definition] = await Promise.all([import('lowlight'), load!()])
  highlighter ??= createLowlight()
  highlighter.register(language, definition.default)
}

export function highlightCode(language: string, code: string): CodeSpan[] {
  const spans: CodeSpan[] = []
  let offset = 0
  const walk = (nodes: readonly HighlightNode[], outer: readonly string[]) => {
    for (const node of nodes) {
      if (node.type === 'element') {
        const own = [node.properties.className ?? []].flat().map(String)
        walk(node.children as HighlightNode[], [...outer, ...own])
      } else if (node.type === 'text') {
        const to = offset + node.value.length
        if (outer.length > 0 && to > offset)
          spans.push({ from: offset, to, classes: outer.join(' ') })
        offset = to
      }
    }
  }
  walk(highlighter?.highlight(language, code).children ?? [], [])
  return spans
}
