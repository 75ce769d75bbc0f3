import { Button } from '@pages/foundation/kit/button'
import { SearchField } from '@pages/foundation/kit/fields/search-field'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import { AspectRatioFilter } from './aspect-ratio-filter'
import type { AspectClass } from './filter-images'

type ImageFilterBarProps = {
  readonly text: string
  readonly placeholder?: string
  readonly aspect: AspectClass | null
  readonly labelFilter: ReactNode
  readonly onTextChange: (text: string) => void
  readonly onAspectChange: (aspect: AspectClass | null) => void
  /** Given while something is filtered. */
  readonly onClear?: () => void
}

export function ImageFilterBar({
  text,
  placeholder,
  aspect,
  labelFilter,
  onTextChange,
  onAspectChange,
  onClear,
}: ImageFilterBarProps) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-wrap items-center gap-2">
      <SearchField
        className="min-w-32 flex-1"
        value={text}
        placeholder={placeholder ?? t('imageSelector.searchPlaceholder')}
        onChange={onTextChange}
      />
      {labelFilter}
      <div className="flex gap-2">
        <AspectRatioFilter value={aspect} onChange={onAspectChange} />
        {/* keeps its place while hidden: the filters stay under the pointer that sets them */}
        <Button
          variant="ghost"
          size="iconSm"
          className={onClear ? undefined : 'invisible'}
          tooltip={t('common.shared.clearFilters')}
          onClick={onClear}
        >
          <Glyph name="cross" />
        </Button>
      </div>
    </div>
  )
}
