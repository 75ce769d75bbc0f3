import { ADDED_COLOR, REMOVED_COLOR } from '@pages/features/writing-stats/change-colors'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { formatCount, formatSignedCount } from '@pages/foundation/format/numbers'
import { Button } from '@pages/foundation/kit/button'
import { FigureList, FigureRow, SeriesSwatch } from '@pages/foundation/kit/figure-list'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useRef } from 'react'

export type WordTotals = Pick<
  Awaited<ReturnType<WindowApi['getWordCountActivitySince']>>,
  'wordsAdded' | 'wordsRemoved' | 'netWords'
>

type Props = {
  readonly open: boolean
  readonly onOpenChange: (open: boolean) => void
  readonly totals: WordTotals | null
}

export function TimerCompleteDialog({ open, onOpenChange, totals }: Props) {
  const { t } = useTranslation()
  const popup = useRef<HTMLDivElement>(null)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      {/* It may open while the writer types: the next space must not press a button. */}
      <DialogContent
        ref={popup}
        initialFocus={popup}
        showClose={false}
        className="grid max-w-sm gap-5 outline-none"
      >
        <div className="grid gap-2 text-center">
          <DialogTitle className="text-xl">{t('timer.completeTitle')}</DialogTitle>
          <DialogDescription>{t('timer.completeDescription')}</DialogDescription>
        </div>
        {totals && <TimerTotals {...totals} />}
        <DialogClose render={<Button className="mx-auto" />}>{t('common.continue')}</DialogClose>
      </DialogContent>
    </Dialog>
  )
}

function TimerTotals({ wordsAdded, wordsRemoved, netWords }: WordTotals) {
  const { t } = useTranslation()
  return (
    <div className="grid gap-3">
      <div aria-hidden="true" className="flex h-1.5 overflow-hidden rounded-xs bg-muted">
        <span style={{ flexGrow: wordsAdded, background: ADDED_COLOR }} />
        <span style={{ flexGrow: wordsRemoved, background: REMOVED_COLOR }} />
      </div>
      <FigureList>
        <FigureRow
          label={
            <>
              <SeriesSwatch color={ADDED_COLOR} />
              {t('common.shared.added')}
            </>
          }
        >
          +{formatCount(wordsAdded)}
        </FigureRow>
        <FigureRow
          label={
            <>
              <SeriesSwatch color={REMOVED_COLOR} />
              {t('common.shared.removed')}
            </>
          }
        >
          -{formatCount(wordsRemoved)}
        </FigureRow>
        <FigureRow
          label={
            <>
              <SeriesSwatch />
              {t('common.shared.net')}
            </>
          }
        >
          {formatSignedCount(netWords)}
        </FigureRow>
      </FigureList>
    </div>
  )
}
