import { useProjectImages } from '@pages/foundation/data/images/project-images'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import type { DocumentKind } from '@shared/content/rich-content'
import { useAtomValue } from 'jotai'
import { type ComponentType, memo } from 'react'
import { useLoadedDocumentId } from '../branches/use-loaded-document-id'
import {
  type OpenedBranch,
  type QueryOptionsFor,
  useOpenedDocumentBranch,
} from '../branches/use-opened-document-branch'
import { MissingDocument, useIsGone } from '../missing-document'
import type { DocumentRecord } from './document-record'
import { EditorPaneSkeleton } from './editor-pane-skeleton'
import { TypingDuringLoad } from './typing-during-load'

export type LoadedDocument<Row> = { readonly record: Row; readonly opened: OpenedBranch }

type Props<Row> = {
  readonly type: DocumentKind
  readonly id: number
  readonly queryOptionsFor: QueryOptionsFor<Row>
  readonly screen: ComponentType<LoadedDocument<NonNullable<Row>>>
}

/** Loads a document on the branch that this pane shows, and renders its screen once it is there. */
export function DocumentLoader<Row extends DocumentRecord | null>(props: Props<Row>) {
  const { id, isLoading } = useLoadedDocumentId(props.type, props.id, props.queryOptionsFor)
  // the place where a text was left is found only among pictures whose sizes are known
  const { isLoading: areSizesLoading } = useProjectImages(useAtomValue(currentProjectIdAtom))
  const loading = isLoading || areSizesLoading ? { type: props.type, id: props.id } : null
  return (
    <TypingDuringLoad loading={loading}>
      {areSizesLoading ? (
        <EditorPaneSkeleton type={props.type} id={id} />
      ) : (
        <ShownDocument {...props} id={id} />
      )}
    </TypingDuringLoad>
  )
}

function Shown<Row extends DocumentRecord | null>({
  type,
  id,
  queryOptionsFor,
  screen: Screen,
}: Props<Row>) {
  const opened = useOpenedDocumentBranch({ type, id }, queryOptionsFor)
  const { data: record, error, isFetching, isFetchedAfterMount } = opened.documentQuery
  const isGone = useIsGone(record, error)
  if (record && !isGone) return <Screen record={record} opened={opened} />
  // what was missing when it was last read may have been restored since
  const isLoading = isFetching && !isFetchedAfterMount
  if (isLoading) return <EditorPaneSkeleton type={type} id={id} />
  return (
    <MissingDocument type={type} id={id} saveKey={opened.saveKey} record={record} error={error} />
  )
}

/** Memoized, so that the visible document doesn't rerender while the next one loads. */
const ShownDocument = memo(Shown) as typeof Shown
