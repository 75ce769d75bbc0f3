type CountBadgeProps = {
  readonly count: number
  readonly tone?: 'default' | 'destructive'
}

/** A small number on the corner of a button. It is drawn by its style: the button's words are others. */
export const CountBadge = ({ count, tone = 'default' }: CountBadgeProps) =>
  count > 0 && (
    <span
      aria-hidden="true"
      className="count-badge"
      data-tone={tone}
      data-count={count > 99 ? '99+' : count}
    />
  )
