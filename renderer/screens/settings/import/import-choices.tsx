/*
 * Lets the user decide for a set of queued files whether they become segments or concepts, and at
 * which heading levels they are split. The controls are worked out from the items on each render,
 * and changes go to the import queue through setTarget and cutAtLevel.
 */
import { Button } from '@pages/foundation/kit/button'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { cutAtLevel, type ImportQueueItem, setTarget } from './import-queue'

/** What becomes of one file, or of all of them. */
export function ImportChoices({ items }: { readonly items: readonly ImportQueueItem[] }) {
  const { t } = useTranslation()
  // The set leaves each target once. If one file is a segment and another a concept, otherTargets
  // is not empty and the control shows no selection.
  const [target, ...otherTargets] = new Set(items.map(item => item.target))
  // Levels [2, 1] and [2, 3] give the buttons 1, 2 and 3.
  const levels = [...new Set(items.flatMap(item => item.levels))].sort((a, b) => a - b)
  return (
    <div className="flex flex-wrap items-center gap-x-8 gap-y-2">
      <span className="flex items-center gap-2">
        {t('importSettings.target')}
        <SegmentedControl
          aria-label={t('importSettings.target')}
          value={otherTargets.length > 0 ? undefined : target}
          options={[
            { value: 'segment', label: t('common.segments') },
            { value: 'concept', label: t('common.concepts') },
          ]}
          onValueChange={next => setTarget(items, next)}
        />
      </span>
      {levels.length > 0 && (
        <span className="flex items-center gap-2">
          {t('importSettings.splitAt')}
          <fieldset className="segmented" aria-label={t('importSettings.splitAt')}>
            {levels.map(level => {
              const files = items.filter(item => item.levels.includes(level))
              // Pressed only if every file that has this level is cut there. If one of two is, a
              // click cuts both, and the next click undoes both.
              const isCut = files.every(item => item.headingSplitLevels.includes(level))
              return (
                <Button
                  key={level}
                  variant="invisible"
                  size="sm"
                  className="segment"
                  aria-pressed={isCut}
                  onClick={() => cutAtLevel(files, level, !isCut)}
                >
                  {t('importSettings.headingLevel', { level })}
                </Button>
              )
            })}
          </fieldset>
        </span>
      )}
    </div>
  )
}
