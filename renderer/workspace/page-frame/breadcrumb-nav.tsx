import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbSeparator,
  NavigationBreadcrumb,
  shrinkByLength,
} from '@pages/foundation/kit/breadcrumb'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { TopBarLayout } from '@pages/foundation/kit/top-bar'
import { Fragment, type ReactNode } from 'react'
import { PageLink } from '../navigation'

type Named = {
  readonly title: string
  /** Decoration, hidden from assistive technology. */
  readonly icon?: ReactNode
}

/** What could stand in a crumb's place: another page, or another choice on this one. */
export type BreadcrumbSibling =
  | (Named & { readonly href: string })
  | (Named & {
      readonly id: string | number
      readonly isSelected: boolean
      readonly onSelect: () => void
    })

export type BreadcrumbNavItem = Named & {
  readonly href?: string
  readonly isCurrentPage?: boolean
  /** Makes the crumb a menu of these. */
  readonly siblings?: readonly BreadcrumbSibling[]
  readonly menuLabel?: string
}

type BreadcrumbNavProps = {
  readonly items: readonly BreadcrumbNavItem[]
  readonly leading?: ReactNode
  readonly actions?: ReactNode
  /** Makes the current crumb the heading of the page. */
  readonly heading?: boolean
  readonly notch?: boolean
}

export const BreadcrumbNav = ({
  items,
  leading,
  actions,
  heading = false,
  notch = false,
}: BreadcrumbNavProps) => (
  <TopBarLayout
    notch={notch}
    leading={leading}
    actions={actions}
    breadcrumb={
      <NavigationBreadcrumb className="min-w-0">
        <BreadcrumbList className="flex-nowrap">
          {items.map((item, at) => (
            <Fragment key={wayTo(items, at)}>
              {at > 0 && <BreadcrumbSeparator />}
              <BreadcrumbItem
                className="min-w-0"
                style={item.isCurrentPage ? undefined : shrinkByLength(item.title)}
              >
                <Crumb item={item} heading={heading} />
              </BreadcrumbItem>
            </Fragment>
          ))}
        </BreadcrumbList>
      </NavigationBreadcrumb>
    }
  />
)

/** Names a crumb apart from others with its title: a page can be called like the folder it lies in. */
const wayTo = (items: readonly BreadcrumbNavItem[], at: number) =>
  items
    .slice(0, at + 1)
    .map(({ title }) => title)
    .join(' / ')

const Name = ({ item }: { readonly item: Named }) => (
  <>
    {item.icon}
    <span title={item.title}>{item.title}</span>
  </>
)

function Crumb({ item, heading }: { readonly item: BreadcrumbNavItem; readonly heading: boolean }) {
  if (item.siblings?.length) return <CrumbMenu item={item} />
  if (!item.isCurrentPage) {
    return (
      <BreadcrumbLink className="crumb" render={<PageLink to={item.href ?? '/'} />}>
        <Name item={item} />
      </BreadcrumbLink>
    )
  }
  const Current = heading ? 'h1' : 'span'
  return (
    <Current aria-current="page" className="crumb">
      <Name item={item} />
    </Current>
  )
}

const CrumbMenu = ({ item }: { readonly item: BreadcrumbNavItem }) => (
  <DropdownMenu>
    <DropdownMenuTrigger
      className="crumb"
      aria-label={item.menuLabel}
      aria-current={item.isCurrentPage ? 'page' : undefined}
    >
      <Name item={item} />
      <Glyph name="chevronDown" size={12} className="opacity-60" />
    </DropdownMenuTrigger>
    <DropdownMenuContent align="start" className="w-64">
      {item.siblings?.map(sibling => (
        <SiblingItem key={'href' in sibling ? sibling.href : sibling.id} sibling={sibling} />
      ))}
    </DropdownMenuContent>
  </DropdownMenu>
)

function SiblingItem({ sibling }: { readonly sibling: BreadcrumbSibling }) {
  const name = (
    <>
      {sibling.icon ?? <LineIcon icon={File02Icon} />}
      <span className="min-w-0 flex-1 truncate">{sibling.title}</span>
    </>
  )
  if ('href' in sibling) {
    return <DropdownMenuItem render={<PageLink to={sibling.href} />}>{name}</DropdownMenuItem>
  }
  return (
    <DropdownMenuItem
      role="menuitemradio"
      aria-checked={sibling.isSelected}
      onClick={sibling.onSelect}
    >
      {name}
      {sibling.isSelected && <Glyph name="check" />}
    </DropdownMenuItem>
  )
}
