import type { RichContentNode } from '@shared/content/rich-content'
import { languageOfText } from '@shared/languages/text-language'

/** What an exported file says about its writer. */
export type Writer = {
  readonly author?: string
  /** That they write in, such as "en-GB". */
  readonly language: string
}

export async function readWriter(document: RichContentNode): Promise<Writer> {
  const [setup, spellingLanguage] = await Promise.all([
    window.api.getSetup(),
    window.api.getSpellCheckLanguage(),
  ])
  return {
    author: setup?.name?.trim() || undefined,
    language: languageOfText(document, spellingLanguage),
  }
}
