import { Dialect, type Lint, LocalLinter, SuggestionKind } from 'harper.js'
import { slimBinary } from 'harper.js/slimBinary'
import { isGoodFiction, RULES_AGAINST_FICTION } from './fiction-rules'
import type { GrammarIssue, GrammarRequest } from './grammar-messages'

const DIALECTS: Readonly<Record<string, Dialect>> = {
  'en-GB': Dialect.British,
  'en-AU': Dialect.Australian,
  'en-CA': Dialect.Canadian,
  'en-IN': Dialect.Indian,
}

const KINDS = {
  [SuggestionKind.Replace]: 'replace',
  [SuggestionKind.Remove]: 'remove',
  [SuggestionKind.InsertAfter]: 'insertAfter',
} as const

/** Takes seconds to start and blocks its thread, so it lives in a worker. One request at a time. */
export function createGrammarLinter() {
  let started: LocalLinter | undefined
  let applied = ''

  async function configure({ language, ruleOverrides }: GrammarRequest) {
    const dialect = DIALECTS[language] ?? Dialect.American
    // with the dialect, since changing it later builds the checker again
    started ??= new LocalLinter({ binary: slimBinary, dialect })
    const linter = started
    const wanted = JSON.stringify([language, ruleOverrides])
    if (wanted === applied) return linter
    await linter.setDialect(dialect)
    const defaults = await linter.getDefaultLintConfig()
    const overrides = Object.entries(ruleOverrides).filter(([rule]) => rule in defaults)
    await linter.setLintConfig({
      ...defaults,
      ...RULES_AGAINST_FICTION,
      ...Object.fromEntries(overrides),
      // spelling has its own checker, which knows the writer's words
      SpellCheck: false,
    })
    applied = wanted
    return linter
  }

  return async (request: GrammarRequest): Promise<GrammarIssue[]> => {
    const linter = await configure(request)
    const { text, heading } = request.block
    const lints = await linter.organizedLints(text, {
      language: 'plaintext',
      forceAllHeadings: heading,
    })
    return Object.entries(lints)
      .flatMap(([rule, found]) => found.map(lint => take(rule, lint)))
      .filter(issue => !isGoodFiction(issue, text))
  }
}

/** Converts a finding and frees its WebAssembly memory. */
function take(rule: string, lint: Lint): GrammarIssue {
  const span = lint.span()
  const suggestions = lint.suggestions()
  const issue = {
    rule,
    from: span.start,
    to: span.end,
    source: lint.get_problem_text(),
    message: lint.message(),
    suggestions: suggestions.map(each => ({
      kind: KINDS[each.kind()],
      text: each.get_replacement_text(),
    })),
  }
  for (const each of [span, ...suggestions, lint]) each.free()
  return issue
}
