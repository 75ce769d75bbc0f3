import {
  Children,
  type ComponentProps,
  cloneElement,
  isValidElement,
  type ReactNode,
  useId,
} from 'react'
import { mergeClassNames } from '../class-names'

/** Joins rows of one level: a line runs along all of them but the last, whose connector ends it. */
export function SidebarTreeSpine({ className, children, ...props }: ComponentProps<'div'>) {
  const rows = Children.toArray(children)
  const last = rows.pop()
  return (
    <div className={mergeClassNames('sidebar-tree', className)} {...props}>
      {rows.length > 0 && <div className="sidebar-tree-spine">{rows}</div>}
      {markLast(last)}
    </div>
  )
}

const markLast = (row: ReactNode) =>
  isValidElement<{ isLast?: boolean }>(row) && typeof row.type !== 'string'
    ? cloneElement(row, { isLast: true })
    : row

interface SidebarTreeChildProps extends ComponentProps<'div'> {
  /** Set by the spine. */
  isLast?: boolean
}

export const SidebarTreeChild = ({
  isLast = false,
  className,
  children,
  ...props
}: SidebarTreeChildProps) => (
  <div className={mergeClassNames('sidebar-tree-child', className)} {...props}>
    <TreeConnector isLast={isLast} />
    {children}
  </div>
)

/** The curve that connects a row to the line of its parent. */
export function TreeConnector({ isLast }: { isLast: boolean }) {
  const paint = useId()
  const height = isLast ? 22 : 24
  const end = isLast ? 19 : 12
  return (
    <svg
      width={12}
      height={height}
      viewBox={`0 0 12 ${height}`}
      fill="none"
      strokeLinecap="round"
      className={mergeClassNames(
        'sidebar-tree-connector',
        isLast && 'sidebar-tree-connector--last',
      )}
      aria-hidden="true"
    >
      <linearGradient
        id={paint}
        gradientUnits="userSpaceOnUse"
        {...{ x1: 0.5, y1: 0, x2: 8.5, y2: end }}
      >
        <stop stopColor="currentColor" />
        <stop offset={1} stopColor="currentColor" className="sidebar-tree-connector-end" />
      </linearGradient>
      <path
        d={isLast ? 'M0.5 0 V13.5 Q0.5 19 6 19 H8.5' : 'M0.5 0 V6.5 Q0.5 12 6 12 H8.5'}
        stroke={`url(#${paint})`}
      />
      <circle
        cx={8.5}
        cy={end}
        r={2.5}
        fill="currentColor"
        className="sidebar-tree-connector-dot"
      />
    </svg>
  )
}
