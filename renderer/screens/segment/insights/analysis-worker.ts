import { computeTextInsights } from '@shared/prose/text-insights'
import { rankWords } from '@shared/prose/word-frequency'

export type AnalysisRequest =
  { readonly content: unknown; readonly language: string | null } | { readonly projectText: string }

addEventListener('message', ({ data }: MessageEvent<AnalysisRequest>) =>
  postMessage(
    'projectText' in data
      ? rankWords(data.projectText)
      : computeTextInsights(data.content, data.language),
  ),
)
