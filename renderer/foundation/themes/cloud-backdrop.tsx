import { mergeClassNames } from '../kit/class-names'
import { CloudCover } from './cloud-cover'
import { useIsDarkPage } from './use-is-dark-page'

interface CloudBackdropProps {
  /** Leaves a little room to the edges of what it decorates. */
  framed?: boolean
}

/** Clouds that fade out below the top of a page. */
export function CloudBackdrop({ framed = false }: CloudBackdropProps) {
  const isDark = useIsDarkPage()
  return (
    <div
      aria-hidden="true"
      className={mergeClassNames(
        'pointer-events-none absolute inset-x-0 top-0 h-64 overflow-hidden opacity-20 lg:h-80',
        framed && 'inset-x-1 top-1 rounded-t-lg',
      )}
    >
      <CloudCover fill still palette={isDark ? 'rose' : 'theme'} />
      <div className="absolute inset-0 bg-linear-to-b from-transparent to-background" />
    </div>
  )
}
