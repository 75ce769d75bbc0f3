import {
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbSeparator,
  NavigationBreadcrumb,
} from '@pages/foundation/kit/breadcrumb'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/dropdown-menu'
import { TopBarLayout } from '@pages/foundation/kit/top-bar'
import { Fragment, type ReactNode } from 'react'
import { PageLink, useGoTo } from './navigation'

export type PageTopBarItem = {
  readonly title: string
  /** Decoration, hidden from assistive technology. */
  readonly icon?: ReactNode
  readonly href?: string
  /** Makes the item a menu of these. */
  readonly children?: readonly PageTopBarItem[]
}

type PageTopBarProps = {
  readonly items: readonly PageTopBarItem[]
  readonly actions?: ReactNode
  /** Makes the last item the heading of the page. */
  readonly heading?: boolean
  readonly notch?: boolean
}

/** The bar that stays at the top of a page: where the writer is, and what can be done here. */
export const PageTopBar = ({ items, actions, heading = false, notch = false }: PageTopBarProps) => (
  <header data-testid="page-topbar" className="sticky top-0 z-20">
    <TopBarLayout
      notch={notch}
      actions={actions}
      breadcrumb={
        <NavigationBreadcrumb>
          <BreadcrumbList className="flex-nowrap">
            {items.map((item, at) => (
              <Fragment key={`${item.href ?? ''}${item.title}`}>
                {at > 0 && <BreadcrumbSeparator />}
                <BreadcrumbItem className="min-w-0">
                  <Entry item={item} isLast={at === items.length - 1} heading={heading} />
                </BreadcrumbItem>
              </Fragment>
            ))}
          </BreadcrumbList>
        </NavigationBreadcrumb>
      }
    />
  </header>
)

const Name = ({ item }: { readonly item: PageTopBarItem }) => (
  <>
    {item.icon}
    <span title={item.title}>{item.title}</span>
  </>
)

function Entry({
  item,
  isLast,
  heading,
}: {
  readonly item: PageTopBarItem
  readonly isLast: boolean
  readonly heading: boolean
}) {
  if (item.children?.length) return <EntryMenu item={item} entries={item.children} />
  if (!isLast) {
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

function EntryMenu({
  item,
  entries,
}: {
  readonly item: PageTopBarItem
  readonly entries: readonly PageTopBarItem[]
}) {
  const goTo = useGoTo()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger className="crumb">
        <Name item={item} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        {entries.map(entry => (
          <DropdownMenuItem key={entry.href} onClick={() => entry.href && goTo(entry.href)}>
            {entry.icon}
            {entry.title}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
