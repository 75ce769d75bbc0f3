/*
 * Opens a popover with the rules of one manuscript section and sends each change through a single
 * update function. That function is handed down to the running text and numbering rows, which
 * shape their own patches, mostly keyed by the section's kind. The rows read their values from the
 * props, not from local state, so they show what is stored. Which rows appear depends on the
 * section's kind, its visibility flags and its numbering mode.
 */
import InformationCircleIcon from '@hugeicons/core-free-icons/InformationCircleIcon'
import {
  type ManuscriptUpdate,
  useUpdateManuscript,
} from '@pages/foundation/data/manuscripts/manuscripts'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { LiveNumberField } from '@pages/foundation/kit/fields/live-number-field'
import { OptionSelect } from '@pages/foundation/kit/fields/option-select'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ManuscriptSection } from '@shared/manuscript/records'
import {
  PAGE_NUMBER_MODES,
  PAGE_NUMBER_STYLES,
  SECTION_START_RULES,
} from '@shared/manuscript/vocabulary'
import type { OfSection } from './of-section'
import { RuleRow, RuleSwitch } from './rule-rows'
import { RunningTextRules } from './running-text-rules'

/**
 * Names the number styles by example, the same in every interface language. The keys must cover
 * PAGE_NUMBER_STYLES, since the style select looks up each option's name here.
 */
const NUMBER_SAMPLES = { arabic: '1, 2, 3', roman_lower: 'i, ii, iii', roman_upper: 'I, II, III' }

/** The box opens where its further rows fit below, and stays there: a switch must not leave the pointer on it. */
const STAYS_IN_PLACE = {
  collisionAvoidance: { side: 'shift', align: 'shift', fallbackAxisSide: 'none' },
  collisionPadding: { top: 8, right: 8, bottom: 216, left: 8 },
  disableAnchorTracking: true,
} as const

/** Where a section starts, and what runs above and below its pages. Each change is stored at once. */
export function SectionRulesPopover({ manuscript, section }: OfSection) {
  const { t } = useTranslation()
  const { mutateAsync } = useUpdateManuscript(manuscript)
  // Callers do not wait for the result: the promise is dropped here, and the request runs inside
  // attempt.
  const update = (change: ManuscriptUpdate) => void attempt(() => mutateAsync(change))
  const name = { section: t(`manuscript.rules.sections.${section.kind}`) }
  const title = t('manuscript.rules.title', name)
  const { showHeader, showFooter } = section.runningVisibility
  // Decides whether the hint on placeholders shows. An entry counts only with the flag of its own
  // band: a header text in a section that shows just the footer leaves this false. The numbering
  // rows below ask for less, as either flag is enough for them even when no entry exists.
  const hasRunningText = manuscript.entries.some(
    ({ type }) => (type === 'header' && showHeader) || (type === 'footer' && showFooter),
  )
  // The new-pages switch appears for the body alone, yet it patches the format of the whole
  // manuscript. The start rule, by contrast, is stored under the section's kind.
  return (
    <Popover>
      <PopoverTrigger render={<Button variant="ghost" size="xs" aria-label={title} />}>
        {t('manuscript.rules.label')}
      </PopoverTrigger>
      <PopoverContent
        align="start"
        className="w-80 gap-0 px-3 py-2 *:flex-none"
        {...STAYS_IN_PLACE}
      >
        <PopoverTitle className="flex h-7 items-center font-semibold">{title}</PopoverTitle>
        {section.kind === 'body' && (
          <RuleSwitch
            label={t('manuscript.rules.newPages')}
            isOn={manuscript.format.resolved.config.emptySpaceAfterSegments}
            onChange={emptySpaceAfterSegments =>
              update({ format: { configPatch: { emptySpaceAfterSegments } } })
            }
          />
        )}
        <RuleRow label={<StartLabel />}>
          <OptionSelect
            label={t('manuscript.rules.start.field', name)}
            options={SECTION_START_RULES}
            nameOf={rule => t(`manuscript.rules.start.${rule}`)}
            value={section.startRule}
            onChange={rule => update({ sectionStartRules: { [section.kind]: rule } })}
          />
        </RuleRow>
        <hr className="-mx-3 my-2 border-border" />
        <RunningTextRules manuscript={manuscript} section={section} band="header" update={update} />
        <RunningTextRules manuscript={manuscript} section={section} band="footer" update={update} />
        {hasRunningText && (
          <p className="py-1 text-xs text-pretty text-muted-foreground">
            {t('manuscript.rules.placeholders')}
          </p>
        )}
        {(showHeader || showFooter) && <NumberingRules section={section} update={update} />}
      </PopoverContent>
    </Popover>
  )
}

/**
 * Holds a button, so it belongs in a RuleRow: inside a RuleSwitch the button would share the label
 * element with the switch. The button has no click action and serves to carry the tooltip.
 */
function StartLabel() {
  const { t } = useTranslation()
  return (
    <>
      {t('manuscript.rules.start.label')}
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={t('manuscript.rules.start.about')}
        tooltip={t('manuscript.rules.start.explanation')}
        tooltipClassName="max-w-60"
      >
        <LineIcon icon={InformationCircleIcon} />
      </Button>
    </>
  )
}

/**
 * Offers the numbering mode, except for front matter, then the number style, and the first number
 * only while the stored mode is 'restart'. Choosing another mode therefore removes the number
 * field once the change is in the props, without clearing startAt. A falsy number, such as 0, is
 * stored as 1.
 */
function NumberingRules({
  section,
  update,
}: {
  readonly section: ManuscriptSection
  readonly update: (change: ManuscriptUpdate) => void
}) {
  const { t } = useTranslation()
  const { kind, pageNumbering } = section
  const name = { section: t(`manuscript.rules.sections.${kind}`) }
  // Wraps a partial change under the section's kind: for the body, change({ mode: 'restart' })
  // sends { sectionPageNumbering: { body: { mode: 'restart' } } }, leaving style and startAt out
  // of the patch.
  const change = (patch: Partial<typeof pageNumbering>) =>
    update({ sectionPageNumbering: { [kind]: patch } })
  return (
    <>
      {kind !== 'front_matter' && (
        <RuleRow label={t('manuscript.rules.numbering.label')}>
          <OptionSelect
            label={t('manuscript.rules.numbering.field', name)}
            options={PAGE_NUMBER_MODES}
            nameOf={mode => t(`manuscript.rules.numbering.${mode}`)}
            value={pageNumbering.mode}
            onChange={mode => change({ mode })}
          />
        </RuleRow>
      )}
      <RuleRow label={t('manuscript.rules.numberFormat.label')}>
        <OptionSelect
          label={t('manuscript.rules.numberFormat.field', name)}
          options={PAGE_NUMBER_STYLES}
          nameOf={style => NUMBER_SAMPLES[style]}
          value={pageNumbering.style}
          onChange={style => change({ style })}
        />
      </RuleRow>
      {pageNumbering.mode === 'restart' && (
        <RuleRow label={t('manuscript.rules.startAt')}>
          <LiveNumberField
            label={t('manuscript.rules.startAt')}
            className="h-7 w-32"
            min={1}
            value={pageNumbering.startAt}
            onChange={startAt => change({ startAt: startAt || 1 })}
          />
        </RuleRow>
      )}
    </>
  )
}
