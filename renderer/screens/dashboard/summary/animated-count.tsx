import NumberFlow from '@number-flow/react'
import { useTranslation } from '@pages/foundation/texts/translate'
import { usePane } from '@pages/workspace/pane'

/** A number whose digits roll when it changes, but not while the writer types in the other pane. */
export function AnimatedCount({
  value,
  className,
}: {
  readonly value: number
  readonly className?: string
}) {
  const { language } = useTranslation()
  return (
    <NumberFlow
      value={value}
      locales={language}
      animated={usePane().isActive}
      className={className}
    />
  )
}
