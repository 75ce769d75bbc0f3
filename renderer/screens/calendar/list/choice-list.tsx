/*
 * Lays out a dialog body for picking one preset: two columns, titled groups for the first, and
 * buttons to go in the groups. Nothing here holds state; the caller keeps the choice, passes
 * isSelected to each button and updates it in onClick.
 */
import { Glyph } from '@pages/foundation/kit/glyph'
import type { ReactNode } from 'react'

/**
 * The details stand beside the children on wide windows and below them on narrow ones. Each part
 * scrolls by itself beyond 58vh.
 */
type ChoiceColumnsProps = { readonly children: ReactNode; readonly details: ReactNode }

/** The body of a dialog in which a preset is chosen: the choices, and beside them the chosen one. */
export const ChoiceColumns = ({ children, details }: ChoiceColumnsProps) => (
  <div className="grid grid-cols-1 gap-6 *:max-h-[58vh] *:overflow-y-auto lg:grid-cols-[minmax(0,1.35fr)_minmax(360px,1fr)]">
    <div className="-m-1 grid grid-cols-1 content-start gap-4 p-1">{children}</div>
    <div>{details}</div>
  </div>
)

type ChoiceGroupProps = {
  readonly title: string
  /**
   * Follows the title after a dot; if it is missing or empty, the dot goes too.
   */
  readonly description?: string
  readonly children: ReactNode
}

export const ChoiceGroup = ({ title, description, children }: ChoiceGroupProps) => (
  <section className="grid grid-cols-1 gap-0.5">
    <h3 className="px-3 pb-1 text-muted-foreground text-xs">
      <span className="font-semibold">{title}</span>
      {description && ` · ${description}`}
    </h3>
    {children}
  </section>
)

type ChoiceButtonProps = {
  readonly title: string
  readonly detail: string
  readonly isSelected: boolean
  readonly onClick: () => void
}

/**
 * aria-pressed announces the choice and also drives the tinted background, so the two can't
 * disagree. The type keeps a click from submitting a surrounding form.
 */
export const ChoiceButton = ({ title, detail, isSelected, onClick }: ChoiceButtonProps) => (
  <button
    type="button"
    aria-pressed={isSelected}
    className="flex items-center gap-3 rounded-md px-3 py-1.5 text-start transition-colors hover:bg-(--wash) aria-pressed:bg-primary/10"
    onClick={onClick}
  >
    <span className="min-w-0 flex-1">
      <span className="block truncate font-semibold tabular-nums">{title}</span>
      <span className="block truncate text-muted-foreground text-xs">{detail}</span>
    </span>
    {isSelected && (
      <span className="grid size-4 place-items-center rounded-full bg-primary text-primary-foreground">
        <Glyph name="check" size={12} />
      </span>
    )}
  </button>
)
