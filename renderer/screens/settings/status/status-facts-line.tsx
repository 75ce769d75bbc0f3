/*
 * Joins facts and actions into one line with the role of a status, parted by dots that are hidden
 * from screen readers next to the actions.
 */
import { Fragment } from 'react'
import { InlineActionButton } from './inline-action-button'

export type StatusAction = {
  /**
   * Serves as the React key, so it must be unique within a line; it isn't passed to the button.
   */
  readonly id: string
  readonly label: string
  readonly onClick: () => void
  readonly disabled?: boolean
  readonly testId?: string
}

interface StatusFactsLineProps {
  facts: readonly string[]
  actions?: readonly StatusAction[]
}

/** What is so, and what can be done about it, in one line. */
export function StatusFactsLine({ facts, actions = [] }: StatusFactsLineProps) {
  // Avoids an empty status element. Without facts, the first action gets no dot before it.
  if (facts.length === 0 && actions.length === 0) return null
  return (
    <div role="status" className="text-xs text-muted-foreground tabular-nums">
      {facts.length > 0 && <span>{facts.join(' · ')}</span>}
      {actions.map(({ id, label, testId, ...action }, at) => (
        <Fragment key={id}>
          {(at > 0 || facts.length > 0) && <span aria-hidden="true">{' · '}</span>}
          <InlineActionButton data-testid={testId} {...action}>
            {label}
          </InlineActionButton>
        </Fragment>
      ))}
    </div>
  )
}
