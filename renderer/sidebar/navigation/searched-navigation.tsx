/*
 * Lays out a search field over a list of links, with a message for a search without results. It
 * filters nothing itself: the query goes up to the caller, which passes back the matching groups
 * as children.
 */
import {
  InputGroup,
  InputGroupAddon,
  InputGroupInput,
} from '@pages/foundation/kit/fields/input-group'
import { Glyph } from '@pages/foundation/kit/glyph'
import type { ReactNode } from 'react'

type SearchedNavigationProps = {
  readonly label: string
  /**
   * Serves as placeholder and as accessible name, since the field has no visible label.
   */
  readonly searchLabel: string
  /**
   * The field shows this value, so the caller must store each change or typing has no effect.
   */
  readonly query: string
  readonly onQueryChange: (query: string) => void
  /** Set while the search finds nothing. */
  readonly emptyText: string | false
  readonly children: ReactNode
}

/** A panel of links to pages that belong to no project, with a search over what they say. */
export const SearchedNavigation = ({
  label,
  searchLabel,
  query,
  onQueryChange,
  emptyText,
  children,
}: SearchedNavigationProps) => (
  <div className="flex min-h-0 flex-1 flex-col overflow-y-auto px-1.5 py-2">
    <InputGroup data-quiet className="mx-1 mb-1 w-auto flex-none">
      <InputGroupAddon>
        <Glyph name="search" />
      </InputGroupAddon>
      <InputGroupInput
        type="search"
        aria-label={searchLabel}
        placeholder={searchLabel}
        value={query}
        onValueChange={onQueryChange}
      />
    </InputGroup>
    <nav aria-label={label}>{children}</nav>
    {emptyText && (
      <p role="status" className="px-2 pt-3 text-muted-foreground">
        {emptyText}
      </p>
    )}
  </div>
)

/**
 * Without a title the group has no heading, but keeps its spacing.
 */
type NavigationGroupProps = { readonly title?: string; readonly children: ReactNode }

export const NavigationGroup = ({ title, children }: NavigationGroupProps) => (
  <section className="pt-3">
    {title && <h2 className="px-2 pb-1 text-xs font-medium text-muted-foreground">{title}</h2>}
    {children}
  </section>
)
