import { APP_NAME } from '@content/product'
import { cssUrl } from '../format/numbers'
import { mergeClassNames } from '../kit/class-names'
import appMarkImageUrl from './app-mark.svg?url'

/** The lark that rises from the spine of a book, in the theme's own colour. */
export const AppMark = ({ className }: { className?: string }) => (
  <span
    role="img"
    aria-label={APP_NAME}
    className={mergeClassNames('block size-16 bg-primary', className)}
    style={{ mask: `${cssUrl(appMarkImageUrl)} center / contain no-repeat` }}
  />
)
