/*
 * Draws the row above a table, with an optional search field at the start and the caller's actions
 * at the end. The filter text belongs to the parent: typing and clearing both go through the same
 * callback, clearing with an empty string.
 */
import {
  InputGroup,
  InputGroupAddon,
  InputGroupClear,
  InputGroupInput,
} from '@pages/foundation/kit/fields/input-group'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'

interface TableToolbarProps {
  filter: string
  /** Without one there is nothing to search. */
  placeholder?: string
  actions?: ReactNode
  onFilterChange: (text: string) => void
}

/**
 * The clear button exists only while there is text. The actions' container is drawn even when the
 * search field isn't, and its auto margin keeps them at the end of the row.
 */
export function TableToolbar({ filter, placeholder, actions, onFilterChange }: TableToolbarProps) {
  const { t } = useTranslation()
  return (
    <div className="mb-3 flex flex-wrap items-center gap-2">
      {placeholder && (
        <InputGroup data-quiet className="max-w-64">
          <InputGroupAddon>
            <Glyph name="search" />
          </InputGroupAddon>
          <InputGroupInput
            aria-label={placeholder}
            placeholder={placeholder}
            value={filter}
            onValueChange={onFilterChange}
          />
          {filter && (
            <InputGroupClear label={t('table.clearFilter')} onClear={() => onFilterChange('')} />
          )}
        </InputGroup>
      )}
      <div className="ms-auto flex items-center gap-2">{actions}</div>
    </div>
  )
}
