import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  InputGroup,
  InputGroupAddon,
  InputGroupButton,
  InputGroupInput,
} from '@pages/foundation/kit/input-group'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import { AspectRatioFilter } from './aspect-ratio-filter'
import type { AspectClass } from './filter-images'

type ImageFilterBarProps = {
  readonly text: string
  readonly aspect: AspectClass | null
  readonly labelFilter: ReactNode
  readonly onTextChange: (text: string) => void
  readonly onAspectChange: (aspect: AspectClass | null) => void
  /** Given while something is filtered. */
  readonly onClear?: () => void
}

export function ImageFilterBar({
  text,
  aspect,
  labelFilter,
  onTextChange,
  onAspectChange,
  onClear,
}: ImageFilterBarProps) {
  const { t } = useTranslation()
  return (
    <div className="flex items-center gap-2">
      <InputGroup className="flex-1">
        <InputGroupInput
          value={text}
          placeholder={t('imageSelector.searchPlaceholder')}
          aria-label={t('imageSelector.searchPlaceholder')}
          onChange={event => onTextChange(event.target.value)}
        />
        <InputGroupAddon>
          <Glyph name="search" size={16} className="opacity-50" />
        </InputGroupAddon>
        {text && (
          <InputGroupAddon align="inline-end">
            <InputGroupButton
              size="icon-xs"
              aria-label={t('common.clear')}
              onClick={() => onTextChange('')}
            >
              <Glyph name="cross" size={12} />
            </InputGroupButton>
          </InputGroupAddon>
        )}
      </InputGroup>
      {labelFilter}
      <AspectRatioFilter value={aspect} onChange={onAspectChange} />
      {onClear && (
        <Button
          variant="ghost"
          size="iconSm"
          tooltip={t('common.shared.clearFilters')}
          onClick={onClear}
        >
          <Glyph name="cross" />
        </Button>
      )}
    </div>
  )
}
