import { computeTextInsights } from '@shared/prose/text-insights'
import { rankWords } from '@shared/prose/word-frequency'

export type AnalysisRequest = { readonly language: string | null } & (
  | { readonly content: unknown }
  | { readonly projectText: string }
)

addEventListener('message', ({ data }: MessageEvent<AnalysisRequest>) =>
  postMessage(
    'projectText' in data
      ? rankWords(data.projectText, data.language)
      : computeTextInsights(data.content, data.language),
  ),
)
