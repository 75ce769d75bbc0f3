/** A language with the writer's own words, and the names of her people, places and things. */
export type Vocabulary = {
  readonly language: string
  readonly customWords: readonly string[]
  readonly names: readonly string[]
}

/** Checks words against the vocabulary that was last loaded. Calls are answered in order. */
export type Speller = {
  load(vocabulary: Vocabulary): Promise<void>
  findMisspelled(words: readonly string[]): Promise<string[]>
  suggest(word: string): Promise<string[]>
}

export type SpellerRequest = {
  [Method in keyof Speller]: { method: Method; argument: Parameters<Speller[Method]>[0] }
}[keyof Speller]

export type SpellerReply = { readonly result: unknown } | { readonly error: string }
