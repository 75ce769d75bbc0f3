/** What an exported file says about its writer. */
export type Writer = {
  readonly author?: string
  /** That they write in, such as "en-GB". */
  readonly language: string
}

export async function readWriter(): Promise<Writer> {
  const [setup, language] = await Promise.all([
    window.api.getSetup(),
    window.api.getSpellCheckLanguage(),
  ])
  return { author: setup?.name?.trim() || undefined, language }
}
