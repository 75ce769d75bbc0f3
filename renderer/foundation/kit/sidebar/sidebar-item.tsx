import { useRender } from '@base-ui/react/use-render'
import { type ComponentProps, createContext, type ReactNode, useContext } from 'react'
import { mergeClassNames } from '../class-names'
import { Glyph } from '../glyph'
import { type PartProps, part } from '../part'
import { type SidebarRowVariant, sidebarRowInset } from './row-geometry'
import { SidebarScrollingName } from './sidebar-scrolling-name'

interface SidebarRow {
  tone: 'default' | 'secondary-sidebar'
  variant: SidebarRowVariant
  color?: string
}

const SidebarItemContext = createContext<SidebarRow>({ tone: 'default', variant: 'item' })

interface SidebarItemProps extends Omit<ComponentProps<'div'>, 'color'>, Partial<SidebarRow> {
  level?: number
  /** Always shows the actions, for example while one of their menus is open. */
  actionsVisible?: boolean
}

/** One row of a sidebar with all that stands on it. */
export const SidebarItem = ({
  tone = 'default',
  variant = 'item',
  color,
  level = 0,
  actionsVisible,
  className,
  style,
  ...props
}: SidebarItemProps) => (
  <SidebarItemContext value={{ tone, variant, color }}>
    <div
      data-slot="sidebar-item"
      data-variant={variant}
      data-actions-visible={actionsVisible || undefined}
      className={mergeClassNames('sidebar-item', className)}
      style={
        {
          '--sidebar-item-inset': `${sidebarRowInset(variant, level)}px`,
          '--sidebar-item-color': color,
          ...style,
        } as ComponentProps<'div'>['style']
      }
      {...props}
    />
  </SidebarItemContext>
)

interface SidebarItemButtonProps extends useRender.ComponentProps<'button'> {
  active?: boolean
  size?: 'default' | 'lg'
  dropTarget?: boolean
}

/** The body of a row: a button, or what `render` makes of it. */
export function SidebarItemButton({
  active,
  size,
  dropTarget,
  className,
  render,
  ...props
}: SidebarItemButtonProps) {
  const { tone, variant } = useContext(SidebarItemContext)
  return useRender({
    defaultTagName: 'button',
    render,
    props: {
      type: 'button',
      'data-slot': 'sidebar-item-button',
      'data-status': active ? 'active' : undefined,
      'data-drop-target': dropTarget || undefined,
      'data-size': size ?? (variant === 'nav' ? 'lg' : 'default'),
      'data-tone': tone,
      className: mergeClassNames('sidebar-tree-row', className),
      ...props,
    },
  })
}

interface SidebarItemIconProps extends Omit<PartProps<'span'>, 'color'> {
  color?: string
  /** Whether the row's children show; makes the icon a sign of it under the pointer. */
  expanded?: boolean
}

export function SidebarItemIcon({
  color,
  expanded,
  className,
  style,
  children,
  ...props
}: SidebarItemIconProps) {
  return (
    <span
      data-slot="sidebar-item-icon"
      aria-hidden="true"
      className={mergeClassNames('sidebar-item-icon', className)}
      style={{ color, ...style }}
      {...props}
    >
      {expanded === undefined ? (
        children
      ) : (
        <SidebarDisclosureGlyph expanded={expanded}>{children}</SidebarDisclosureGlyph>
      )}
    </span>
  )
}

export const SidebarDisclosureGlyph = ({
  expanded,
  children,
}: {
  expanded: boolean
  children?: ReactNode
}) => (
  <span className="sidebar-disclosure-glyph">
    <span>{children}</span>
    <span>
      <Glyph name={expanded ? 'chevronDown' : 'chevronRight'} />
    </span>
  </span>
)

export const SidebarItemLabel = ({
  className,
  ...props
}: Pick<ComponentProps<typeof SidebarScrollingName>, 'name' | 'gradient' | 'className'>) => (
  <SidebarScrollingName className={mergeClassNames('sidebar-item-label', className)} {...props} />
)

/** Who only unfolds a row, to look up a name, writes on in the text. */
export const SidebarItemDisclosure = ({
  expanded,
  className,
  ...props
}: ComponentProps<'button'> & { expanded: boolean }) => (
  <button
    type="button"
    data-slot="sidebar-item-disclosure"
    data-bar=""
    aria-expanded={expanded}
    className={mergeClassNames('sidebar-item-disclosure', className)}
    {...props}
  />
)

/** The end of a row; `reserve` is the number of buttons to keep room for. */
export const SidebarItemTrailing = ({
  reserve = 1,
  className,
  ...props
}: ComponentProps<'div'> & { reserve?: 1 | 2 }) => (
  <div
    data-slot="sidebar-item-trailing"
    data-reserve={reserve}
    className={mergeClassNames('sidebar-item-trailing', className)}
    {...props}
  />
)

export const SidebarItemStatus = part('span', 'sidebar-item-status', 'sidebar-item-status')
export const SidebarItemActions = part('div', 'sidebar-item-actions', 'sidebar-item-actions')
