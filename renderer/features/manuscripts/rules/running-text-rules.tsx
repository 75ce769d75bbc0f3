/*
 * Edits the running text of one band, header or footer, from within one section's rules. The
 * switch combines two stored facts: the section's visibility flag and the manuscript's entry of
 * that type. Turning it on creates a missing entry and sets the flag; turning it off only clears
 * the flag, so the text is still there the next time. The text field writes to the entry, and the
 * alignment to the manuscript's format.
 */
import TextAlignCenterIcon from '@hugeicons/core-free-icons/TextAlignCenterIcon'
import TextAlignLeftIcon from '@hugeicons/core-free-icons/TextAlignLeftIcon'
import TextAlignRightIcon from '@hugeicons/core-free-icons/TextAlignRightIcon'
import {
  useCreateManuscriptEntry,
  useUpdateManuscriptEntry,
} from '@pages/foundation/data/manuscripts/manuscript-entries'
import type { ManuscriptUpdate } from '@pages/foundation/data/manuscripts/manuscripts'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { StoredInput } from '@pages/foundation/kit/fields/stored-input'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { OfSection } from './of-section'
import { RuleSwitch } from './rule-rows'

/**
 * Maps a band to its flag in the section and its key in the format. The band names double as entry
 * types and as parts of translation keys, so renaming one here breaks those lookups.
 */
const FIELDS = {
  header: { shown: 'showHeader', align: 'runningHeaderTextAlign' },
  footer: { shown: 'showFooter', align: 'runningFooterTextAlign' },
} as const

const SIDES = [
  ['left', TextAlignLeftIcon],
  ['center', TextAlignCenterIcon],
  ['right', TextAlignRightIcon],
] as const

type Props = OfSection & {
  readonly band: keyof typeof FIELDS
  readonly update: (change: ManuscriptUpdate) => void
}

/** Text and alignment are the whole manuscript's; each section says whether it shows them. */
export function RunningTextRules({ manuscript, section, band, update }: Props) {
  const { t } = useTranslation()
  const { mutateAsync: createEntry, isPending } = useCreateManuscriptEntry(manuscript.id)
  const { mutateAsync: updateEntry } = useUpdateManuscriptEntry(manuscript.id)
  const { shown, align } = FIELDS[band]
  const entry = manuscript.entries.find(({ type }) => type === band)
  // Without a text nothing is printed, whatever the section allows.
  const isOn = section.runningVisibility[shown] && entry !== undefined
  const turn = (on: boolean) => {
    // A new entry starts with '{page}' as its text. The isPending check keeps a second click from
    // creating another while the first request runs. The flag below is sent without waiting for
    // the entry, and isOn becomes true only once the props hold both.
    if (on && !entry && !isPending)
      void attempt(() => createEntry({ entry_type: band, title: '{page}' }))
    // Names just the one flag: switching the header on for the body sends { body: { showHeader:
    // true } }.
    update({ sectionRunningVisibility: { [section.kind]: { [shown]: on } } })
  }
  return (
    <>
      <RuleSwitch label={t(`manuscript.rules.${band}.label`)} isOn={isOn} onChange={turn} />
      {isOn && (
        <div className="mb-1 flex items-center gap-2">
          <StoredInput
            className="h-7 min-w-0 flex-1"
            aria-label={t(`manuscript.rules.${band}.text`)}
            value={entry.title}
            read={String}
            store={title => updateEntry({ entryId: entry.id, title })}
          />
          <SegmentedControl
            size="icon"
            value={manuscript.format.resolved.config[align]}
            onValueChange={side => update({ format: { configPatch: { [align]: side } } })}
            options={SIDES.map(([side, icon]) => ({
              value: side,
              label: <LineIcon icon={icon} />,
              tooltip: t(`manuscript.rules.${band}.align`, { side }),
            }))}
          />
        </div>
      )}
    </>
  )
}
