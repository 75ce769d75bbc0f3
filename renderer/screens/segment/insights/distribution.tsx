import type { Choice } from './choice'

export type Share = {
  readonly id: string
  readonly label: string
  readonly percentage: number
  /** What stands at the end of its button. */
  readonly figure: string
  readonly help: string
  readonly button: ReturnType<Choice['buttonFor']>
}

type BarProps = { readonly shares: readonly Share[]; readonly labelOf: (share: Share) => string }

export const StackedBar = ({ shares, labelOf }: BarProps) => (
  <div className="insight-stack">
    {shares
      .filter(({ percentage }) => percentage > 0)
      .map(share => (
        <button
          key={share.id}
          type="button"
          // the buttons below do the same
          tabIndex={-1}
          aria-label={labelOf(share)}
          data-tip={`${share.label} ${share.percentage}%`}
          data-kind={share.id}
          style={{ width: `${share.percentage}%` }}
          {...share.button}
        />
      ))}
  </div>
)

export const ShareButtons = ({
  shares,
}: {
  readonly shares: readonly Omit<Share, 'percentage'>[]
}) => (
  <div className="insight-filters">
    {shares.map(({ id, label, figure, help, button }) => (
      <button
        key={id}
        type="button"
        data-kind={id}
        data-tip={help}
        aria-description={help}
        {...button}
      >
        <span className="min-w-0">{label}</span>{' '}
        <span className="ms-auto tabular-nums">{figure}</span>
      </button>
    ))}
  </div>
)
