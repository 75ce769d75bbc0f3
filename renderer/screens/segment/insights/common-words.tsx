import { statsKeys } from '@pages/foundation/data/stats/stats-keys'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { frequentWordsIn } from '@shared/prose/word-frequency'
import { useQuery } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import { memo, useMemo } from 'react'
import { analyse } from './analyse'
import type { Choice } from './choice'
import { useRestedDocument } from './use-rested-document'

/** Counting the whole project waits for a longer pause than the figures of one text do. */
const RECOUNT_AFTER_MS = 2000

type Props = {
  readonly editor: Editor
  readonly projectId: number
  readonly language: string | null
  readonly frequencyMap: ReadonlyMap<string, number>
  readonly choice: Choice
}

/** The words that the whole project uses most, as large as this text uses them. */
export function CommonWords({ editor, projectId, language, frequencyMap, choice }: Props) {
  const { t } = useTranslation()
  const ranking = useQuery({
    queryKey: statsKeys.projectWordFrequency(projectId, language),
    queryFn: async ({ signal }) => {
      const projectText = await window.api.getProjectWritingText(projectId)
      return analyse<string[]>({ projectText, language }, signal)
    },
    staleTime: Infinity,
    enabled: useRestedDocument(editor, RECOUNT_AFTER_MS) !== null,
  })
  const words = useMemo(
    () => ranking.data && frequentWordsIn(frequencyMap, ranking.data, language),
    [frequencyMap, ranking.data, language],
  )
  if (ranking.isError)
    return <InlineLoadFailure queries={[ranking]} text={t('wordUsage.statsLoadFailed')} />
  if (words?.length) return <WordCloud words={words} choice={choice} />
  return (
    <p className="insight-empty">{t(words ? 'wordUsage.noCommonWords' : 'wordUsage.analysing')}</p>
  )
}

type CloudProps = { readonly words: ReturnType<typeof frequentWordsIn>; readonly choice: Choice }

const WordCloud = memo(function WordCloud({ words, choice }: CloudProps) {
  const [most, least] = [words[0]!.count, words.at(-1)!.count]
  return (
    <div className="insight-words">
      {words.map(({ word, count }) => {
        const weight = most === least ? 0 : (count - least) / (most - least)
        return (
          <button
            key={word}
            type="button"
            aria-label={`${word} (${count})`}
            style={{
              fontSize: `calc(${13 + 7 * weight}px * var(--ui-text-scale))`,
              color: `color-mix(in oklab, currentColor ${52 + 48 * weight}%, transparent)`,
            }}
            {...choice.buttonFor({ word })}
          >
            {word}
            <sup>{count}</sup>
          </button>
        )
      })}
    </div>
  )
})
