import { useTranslation } from '../../texts/translate'
import { Button } from '../button'
import { mergeClassNames } from '../class-names'

type Props = {
  readonly queries: readonly { readonly isError: boolean; readonly refetch: () => unknown }[]
  readonly text: string
  readonly className?: string
}

/** Says that a read has failed and offers it again. Renders nothing while none has. */
export function InlineLoadFailure({ queries, text, className }: Props) {
  const { t } = useTranslation()
  const failed = queries.filter(({ isError }) => isError)
  if (failed.length === 0) return null
  return (
    <div
      role="alert"
      className={mergeClassNames('flex items-center justify-between gap-2', className)}
    >
      <span className="text-muted-foreground">{text}</span>
      <Button
        variant="ghost"
        size="xs"
        onClick={() => failed.map(query => query.refetch())}
        // a list around it would handle Enter for its selected item
        onKeyDown={event => event.key === 'Enter' && event.stopPropagation()}
      >
        {t('common.retry')}
      </Button>
    </div>
  )
}
