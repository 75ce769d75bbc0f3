export type GrammarRequest = {
  readonly block: { readonly text: string; readonly heading: boolean }
  readonly language: string
  readonly ruleOverrides: Readonly<Record<string, boolean>>
}

export type GrammarSuggestion = {
  readonly kind: 'replace' | 'insertAfter' | 'remove'
  readonly text: string
}

/** `from` and `to` are offsets in the checked text, or positions once the issue is placed in a document. */
export type GrammarIssue = {
  readonly rule: string
  readonly from: number
  readonly to: number
  readonly source: string
  readonly message: string
  readonly suggestions: readonly GrammarSuggestion[]
}

export type GrammarReply = { readonly id: number } & (
  | { readonly issues: readonly GrammarIssue[] }
  | { readonly error: string }
)
