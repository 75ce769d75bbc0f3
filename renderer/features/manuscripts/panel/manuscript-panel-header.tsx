import { useUpdateManuscript } from '@pages/foundation/data/manuscripts/manuscripts'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { InlineEditInput } from '@pages/workspace/names/inline-edit-input'
import type { ManuscriptDetail } from '@shared/manuscript/records'
import type { PointerEvent } from 'react'
import { wordsText } from '../words-text'
import { ManuscriptExportMenu } from './manuscript-export-menu'
import { ManuscriptMenu } from './manuscript-menu'
import { PinButton } from './pin-button'

type HeaderProps = {
  readonly manuscript: ManuscriptDetail
  readonly isScrolled: boolean
  /** The writer has just made it, and can name it at once. */
  readonly isNew: boolean
  readonly onNaming: () => void
  readonly onCreate: () => void
}

export function ManuscriptPanelHeader({
  manuscript,
  isScrolled,
  isNew,
  onNaming,
  onCreate,
}: HeaderProps) {
  const { t } = useTranslation()
  const { mutateAsync: update } = useUpdateManuscript(manuscript)
  const rename = (name: string) => attempt(() => update({ name }))
  return (
    <header className="manuscript-header" data-scrolled={isScrolled || undefined}>
      <div className="flex h-9 items-center gap-1">
        <InlineEditInput
          key={manuscript.id}
          className="manuscript-name"
          aria-label={t('manuscript.panel.name')}
          autoFocus={isNew}
          onFocus={({ currentTarget }) => {
            if (!isNew) return
            currentTarget.select()
            onNaming()
          }}
          value={manuscript.name}
          onSave={rename}
        />
        <ManuscriptMenu manuscript={manuscript} onRename={rename} onCreate={onCreate} />
        <ManuscriptExportMenu manuscriptId={manuscript.id} />
        <PinButton />
      </div>
      <ManuscriptStatsPlaque words={manuscript.stats.totalWords} />
    </header>
  )
}

/** Where a story, a novella, a novel and a long novel begin. */
const TIERS = [1_000, 17_500, 40_000, 100_000]

function ManuscriptStatsPlaque({ words }: { readonly words: number }) {
  const moveGlint = ({ currentTarget, clientX }: PointerEvent<HTMLElement>) =>
    currentTarget.style.setProperty(
      '--glint-x',
      `${clientX - currentTarget.getBoundingClientRect().left}px`,
    )
  return (
    <p
      className="manuscript-plaque"
      data-tier={TIERS.filter(least => words >= least).length}
      onPointerMove={moveGlint}
    >
      <span>{wordsText(words)}</span>
    </p>
  )
}
