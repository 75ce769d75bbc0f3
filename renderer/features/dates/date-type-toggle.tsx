/*
 * Switches between an absolute and a relative date; the caller holds the value.
 */
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'

export type DateType = 'absolute' | 'relative'

type DateTypeToggleProps = {
  readonly value: DateType
  readonly onValueChange: (type: DateType) => void
}

/**
 * The caller's props come last and pass `value` and `onValueChange` straight to the control, which
 * has just these two options.
 */
export function DateTypeToggle(props: DateTypeToggleProps) {
  const { t } = useTranslation()
  return (
    <SegmentedControl
      aria-label={t('concept.attributes.dateType')}
      className="flex w-full *:flex-auto"
      options={[
        { value: 'absolute', label: t('concept.attributes.absoluteDate') },
        { value: 'relative', label: t('concept.attributes.relativeDate') },
      ]}
      {...props}
    />
  )
}
