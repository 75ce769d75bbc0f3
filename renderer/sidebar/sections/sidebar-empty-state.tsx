import { Button } from '@pages/foundation/kit/button'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { Glyph } from '@pages/foundation/kit/glyph'
import type { SidebarTone } from '@pages/foundation/kit/sidebar/sidebar-tone'
import { useTranslation } from '@pages/foundation/texts/translate'

type SidebarEmptyStateProps = {
  readonly description: string
  readonly examples?: readonly string[]
  readonly onCreateAction?: () => void
  readonly createButtonText?: string
  readonly tone?: SidebarTone
  readonly className?: string
}

/** Says what will live in a section, and how to begin. */
export function SidebarEmptyState({
  description,
  examples = [],
  onCreateAction,
  createButtonText,
  tone = 'default',
  className,
}: SidebarEmptyStateProps) {
  const { t } = useTranslation()
  return (
    <div
      className={mergeClassNames(
        'empty-state px-2 pt-1 pb-2',
        tone === 'secondary-sidebar' && 'text-(--secondary-sidebar-muted-foreground)',
        className,
      )}
    >
      <p>{description}</p>
      {examples.length > 0 && (
        <div>
          <p>{t('sidebar.examples')}</p>
          <ul>
            {examples.map(example => (
              <li key={example}>• {example}</li>
            ))}
          </ul>
        </div>
      )}
      {onCreateAction && createButtonText && (
        <Button variant="secondary" size="sm" data-one-click onClick={onCreateAction}>
          <Glyph name="plus" />
          {createButtonText}
        </Button>
      )}
    </div>
  )
}
