/*
 * Draws the placeholder of the project library in the view that the writer has chosen, so that the
 * layout doesn't change when the projects arrive. The heading row is the same for both views;
 * below it stand either cards or book spines.
 */
import type { LibraryView } from '../../preferences/library-preferences'
import { LoadingPlace } from './page-skeleton'
import { Skeleton } from './skeleton'

const Cards = () => (
  <div className="grid grid-cols-[repeat(auto-fit,minmax(16rem,18.3rem))] gap-4">
    {[1, 2, 3].map(card => (
      <div key={card} className="grid gap-3">
        <Skeleton className="h-40" />
        <Skeleton className="h-3 w-2/3" />
        <Skeleton className="h-3 w-1/3" />
      </div>
    ))}
  </div>
)

/**
 * The spines differ in height but are aligned at the bottom, so that they stand on the two lines
 * that form the shelf.
 */
const Spines = () => (
  <div>
    <div className="flex items-end gap-1 px-4">
      <Skeleton className="h-48 w-12" />
      <Skeleton className="h-52 w-14" />
      <Skeleton className="h-44 w-10" />
      <Skeleton className="h-48 w-12" />
    </div>
    <div className="h-1 bg-border" />
    <div className="h-1 bg-border opacity-50" />
  </div>
)

export const ProjectLibrarySkeleton = ({ view }: { view: LibraryView }) => (
  <LoadingPlace className="mx-auto w-full max-w-[56rem]">
    <div className="mb-8 flex items-center gap-4">
      <Skeleton className="h-4 w-24" />
      <div className="h-px flex-1 bg-border" />
    </div>
    {view === 'classic' ? <Cards /> : <Spines />}
  </LoadingPlace>
)
