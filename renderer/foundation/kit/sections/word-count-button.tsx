import { analysisPlainText, analysisWords } from '@shared/prose/words-and-sentences'
import { type ReactNode, useMemo } from 'react'
import { useTranslation } from '../../texts/translate'
import { Button } from '../button'
import { Popover, PopoverContent, PopoverTrigger } from '../popups/popover'
import { TextStatsPanel } from './text-stats-panel'

interface WordCountButtonProps {
  content?: unknown
  /** Shown in place of the text's statistics. */
  details?: ReactNode
  wordCount?: number
}

export function WordCountButton({ content, details, wordCount }: WordCountButtonProps) {
  const { t } = useTranslation()
  const counted = useMemo(
    () => wordCount ?? analysisWords(analysisPlainText(content)).length,
    [content, wordCount],
  )
  const count = Math.max(0, counted)
  const words = t('common.count.words', { count })
  return (
    <Popover>
      <PopoverTrigger
        render={<Button variant="ghost" size="xs" className="px-1.5 font-normal" />}
        title={t('wordUsage.showTextStats')}
        // what is read aloud begins with what is seen
        aria-label={`${words} — ${t('wordUsage.showTextStats')}`}
      >
        <span className="tabular-nums">{words}</span>
      </PopoverTrigger>
      <PopoverContent
        align="end"
        sideOffset={8}
        aria-label={t('wordUsage.textStats')}
        className="w-64 p-0"
      >
        {details ?? <TextStatsPanel content={content} wordCount={count} />}
      </PopoverContent>
    </Popover>
  )
}
