/*
 * Supplies the pieces of a breadcrumb trail: a labelled nav, an ordered list, its items, links and
 * separators. The caller nests them and can give each item the style from `shrinkByLength`, by
 * which a name of 10 characters gets a shrink factor of 40 and one of 5 gets 20.
 */
import { useRender } from '@base-ui/react/use-render'
import { useTranslation } from '../texts/translate'
import { mergeClassNames } from './class-names'
import { type PartProps, part } from './part'

/**
 * The translated label stands before the spread, so a caller's own `aria-label` replaces it.
 */
export const NavigationBreadcrumb = (props: PartProps<'nav'>) => {
  const { t } = useTranslation()
  return <nav data-slot="breadcrumb" aria-label={t('navigation.breadcrumb')} {...props} />
}

export const BreadcrumbList = part(
  'ol',
  'breadcrumb-list',
  'flex flex-wrap items-center text-muted-foreground',
)
export const BreadcrumbItem = part('li', 'breadcrumb-item', 'inline-flex items-center')

/** Shrinks the parents before the page's own name, and long names before short ones. */
export const shrinkByLength = (name: string) => ({ flexShrink: 4 * name.length })

export const BreadcrumbLink = ({ className, render, ...props }: useRender.ComponentProps<'a'>) =>
  useRender({
    defaultTagName: 'a',
    render,
    props: {
      'data-slot': 'breadcrumb-link',
      className: mergeClassNames('hover:text-foreground', className),
      ...props,
    },
  })

/**
 * Hidden from screen readers. The slash stands in for null or undefined children alone, so an
 * empty string shows no sign.
 */
export const BreadcrumbSeparator = ({ className, children, ...props }: PartProps<'li'>) => (
  <li
    data-slot="breadcrumb-separator"
    role="presentation"
    aria-hidden="true"
    className={mergeClassNames('opacity-50', className)}
    {...props}
  >
    {children ?? '/'}
  </li>
)
