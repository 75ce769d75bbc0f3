import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'

type SidebarSectionSkeletonProps = { readonly label: string; readonly expanded?: boolean }

const ROW_WIDTHS = ['w-3/4', 'w-1/2', 'w-2/3', 'w-3/4', 'w-1/2']

/** A section whose rows are still on their way. */
export function SidebarSectionSkeleton({ label, expanded = false }: SidebarSectionSkeletonProps) {
  const { t } = useTranslation()
  return (
    <div role="status" aria-busy="true" className="delayed-appearance grid gap-0.5">
      <span className="sr-only">
        {label}: {t('common.loading')}
      </span>
      <SkeletonRow width="w-1/3" />
      {expanded &&
        ROW_WIDTHS.map((width, row) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change
          <SkeletonRow key={row} width={width} indented />
        ))}
    </div>
  )
}

const SkeletonRow = ({
  width,
  indented,
}: {
  readonly width: string
  readonly indented?: boolean
}) => (
  <div className={`flex h-6.5 items-center gap-2 ${indented ? 'ps-7' : 'ps-2'}`}>
    <Skeleton className="size-4 flex-none" />
    <Skeleton className={`h-2.5 ${width}`} />
  </div>
)
