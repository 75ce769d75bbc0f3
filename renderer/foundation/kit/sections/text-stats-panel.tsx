/*
 * Counts the words, sentences, paragraphs and characters of a document and shows them in a small
 * panel. `countProse` derives all figures from the content in one go, and the panel keeps them
 * until it gets other content. Only the headline number can come from the caller instead.
 */
import ChartBarLineIcon from '@hugeicons/core-free-icons/ChartBarLineIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import {
  analysisPlainText,
  analysisWords,
  splitParagraphs,
  splitSentences,
} from '@shared/prose/words-and-sentences'
import { useMemo } from 'react'
import { formatCount } from '../../format/numbers'
import { getCurrentLanguage } from '../../texts/interface-language'
import { useTranslation } from '../../texts/translate'

/**
 * Characters are counted in UTF-16 units, so an emoji such as 😀 counts as two.
 */
function countProse(content: unknown) {
  const text = analysisPlainText(content)
  const paragraphs = splitParagraphs(content)
  // Splitting each paragraph by itself keeps a sentence from running across two of them. Content
  // without paragraphs is split as one text, so it can show sentences beside 0 paragraphs.
  const sentences = (paragraphs.length > 0 ? paragraphs : [text]).flatMap(splitSentences)
  const sentenceWords = sentences.reduce((sum, each) => sum + analysisWords(each).length, 0)
  // The average is rounded to one decimal: 25 words in 3 sentences are 8.33, shown as 8.3. Without
  // sentences it is 0, as dividing would give NaN.
  return {
    words: analysisWords(text).length,
    characters: text.length,
    charactersNoSpaces: text.replace(/\s/g, '').length,
    paragraphs: paragraphs.length,
    sentences: sentences.length,
    averageSentenceWords:
      sentences.length === 0 ? 0 : Math.round((sentenceWords / sentences.length) * 10) / 10,
  }
}

interface TextStatsPanelProps {
  content: unknown
  /** The count that the document itself keeps, when the caller knows it. */
  wordCount?: number
}

export function TextStatsPanel({ content, wordCount }: TextStatsPanelProps) {
  const { t } = useTranslation()
  // Compared by identity: content that is changed in place would keep its old counts.
  const counts = useMemo(() => countProse(content), [content])
  // A `wordCount` of 0 is still used, and a negative one shows as 0. The average doesn't follow
  // it, being made from the words counted here.
  const words = Math.max(0, wordCount ?? counts.words)
  return (
    <div className="text-sm">
      <h3 className="flex items-center gap-2 border-border border-b px-3 py-2 font-semibold">
        <HugeiconsIcon
          icon={ChartBarLineIcon}
          size={13}
          className="text-muted-foreground"
          aria-hidden="true"
        />
        {t('wordUsage.textStats')}
      </h3>
      <div className="px-3 py-2">
        <p className="flex items-baseline gap-1.5">
          <span className="font-serif text-xl lining-nums tabular-nums">{formatCount(words)}</span>
          <span className="text-muted-foreground lowercase">
            {t('common.words', { count: words })}
          </span>
        </p>
        <dl className="grid gap-1 pt-1">
          <Row label={t('wordUsage.characters')} value={counts.characters} />
          <Row label={t('wordUsage.charactersNoSpaces')} value={counts.charactersNoSpaces} />
          <Row label={t('wordUsage.sentences')} value={counts.sentences} />
          <Row label={t('wordUsage.paragraphs')} value={counts.paragraphs} />
          <Row label={t('wordUsage.avgWordsPerSentence')} value={counts.averageSentenceWords} />
        </dl>
      </div>
    </div>
  )
}

const Row = ({ label, value }: { label: string; value: number }) => (
  <div className="flex justify-between gap-4">
    <dt className="text-muted-foreground">{label}</dt>
    <dd className="tabular-nums">{value.toLocaleString(getCurrentLanguage())}</dd>
  </div>
)
