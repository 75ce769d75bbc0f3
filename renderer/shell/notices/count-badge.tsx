type CountBadgeProps = {
  readonly count: number
  readonly tone?: 'default' | 'destructive'
}

/** A small number on the corner of a button. */
export const CountBadge = ({ count, tone = 'default' }: CountBadgeProps) =>
  count > 0 && (
    <span aria-hidden="true" className="count-badge" data-tone={tone}>
      {count > 99 ? '99+' : count}
    </span>
  )
