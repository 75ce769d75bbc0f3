/*
 * Draws the grey placeholder of a page while it loads. `LoadingPlace` is the outer region, which
 * the other loading screens can share: it tells screen readers that something is loading, while
 * the bars inside are hidden from them. `PageSkeleton` fills it with a top bar, a body for the
 * chosen layout and, if open, a side panel. The sizes come in as props, so that the placeholder
 * can match the page that replaces it.
 */
import { useTranslation } from '../../texts/translate'
import { mergeClassNames } from '../class-names'
import type { PartProps } from '../part'
import { Skeleton } from './skeleton'

/** The placeholder of a loading screen, with a message for screen readers. */
export function LoadingPlace({ className, children, ...props }: PartProps<'div'>) {
  const { t } = useTranslation()
  return (
    <div
      role="status"
      aria-busy="true"
      className={mergeClassNames('loading-place', className)}
      {...props}
    >
      <span className="sr-only">{t('common.loading')}</span>
      {children}
    </div>
  )
}

/**
 * The index is a sound key here because the squares are never reordered and hold no state.
 */
const squares = (count: number) =>
  Array.from({ length: count }, (_, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: grey squares have nothing else to tell them apart
    <Skeleton key={at} className="size-6" />
  ))

/**
 * The outer columns share the free space equally, so the middle bar stays centred although there
 * are two squares on the left and three on the right.
 */
export const TopBarSkeleton = () => (
  <div className="grid h-9 flex-none grid-cols-[1fr_minmax(0,auto)_1fr] items-center px-1.5">
    <div className="flex items-center gap-2">
      {squares(2)}
      <Skeleton className="h-3 w-16" />
    </div>
    <Skeleton className="h-3 w-28 max-w-[33vw]" />
    <div className="flex justify-end gap-2">{squares(3)}</div>
  </div>
)

const Lines = ({ widths }: { widths: readonly string[] }) => (
  <div className="grid gap-3">
    {widths.map((width, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: two lines may be equally wide
      <Skeleton key={at} className="h-3" style={{ width }} />
    ))}
  </div>
)
/**
 * The shorter last line makes the four bars read as a paragraph.
 */
const paragraph = ['100%', '91.67%', '100%', '75%']

/**
 * The width is only an upper limit: at 896 in a space of 600 pixels, the column takes the 600.
 */
const EditorBody = ({ width }: { width: number }) => (
  <div className="mx-auto grid w-full gap-8 px-8 pt-16" style={{ maxWidth: width }}>
    <div className="grid gap-3">
      <Skeleton className="h-3 w-20" />
      <Skeleton className="h-10 w-2/3" />
    </div>
    <Lines widths={paragraph} />
    <Lines widths={paragraph} />
    <Lines widths={paragraph} />
  </div>
)

const FolderBody = () => (
  <div className="mx-auto flex w-full max-w-[36rem] flex-col items-center px-8 pt-16">
    <Skeleton className="h-24 w-48" />
    <Skeleton className="h-8 w-px rounded-none" />
    <div className="grid w-full grid-cols-2 gap-8">
      <Skeleton className="h-24" />
      <Skeleton className="h-24" />
    </div>
  </div>
)

/**
 * The width is capped at half of the page: 400 pixels become 300 when the page is 600 wide.
 */
const SidePanel = ({ width }: { width: number }) => (
  <div
    className="secondary-sidebar-surface grid max-w-1/2 flex-none content-start gap-8 border-border border-l p-4"
    style={{ width }}
  >
    <div className="flex gap-2">
      <Skeleton className="h-6 w-20" />
      <Skeleton className="h-6 w-20" />
    </div>
    <Lines widths={paragraph} />
    <Lines widths={paragraph} />
    <Lines widths={paragraph} />
  </div>
)

interface PageSkeletonProps {
  layout?: 'editor' | 'folder'
  sidebarOpen?: boolean
  sidebarWidth?: number
  editorWidth?: number
  /**
   * Covers the whole window and leaves the side panel out, even when `sidebarOpen` is true.
   */
  zenMode?: boolean
  /**
   * Sits on the outer element, so it hears a press that bubbles up from any bar.
   */
  onPointerDown?: () => void
}

export function PageSkeleton({
  layout = 'editor',
  sidebarOpen = false,
  sidebarWidth = 400,
  editorWidth = 896,
  zenMode = false,
  onPointerDown,
}: PageSkeletonProps) {
  return (
    <LoadingPlace
      onPointerDown={onPointerDown}
      className={mergeClassNames(
        'primary-sidebar-corner flex size-full overflow-hidden bg-background',
        zenMode ? 'fixed inset-0 z-50' : 'rounded-lg',
      )}
    >
      <div className="min-w-0 flex-1">
        <TopBarSkeleton />
        {layout === 'folder' ? <FolderBody /> : <EditorBody width={editorWidth} />}
      </div>
      {sidebarOpen && !zenMode && <SidePanel width={sidebarWidth} />}
    </LoadingPlace>
  )
}
