import type { DocumentKind } from '@shared/content/rich-content'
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
  return (
    <TypingDuringLoad loading={isLoading ? { type: props.type, id: props.id } : null}>
      <ShownDocument {...props} id={id} />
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
  const { data: record, error } = opened.documentQuery
  const missing = { type, id, saveKey: opened.saveKey }
  if (useIsGone(record, error)) return <MissingDocument {...missing} record={record} error={null} />
  if (record) return <Screen record={record} opened={opened} />
  return error ? (
    <MissingDocument {...missing} error={error} />
  ) : (
    <EditorPaneSkeleton type={type} id={id} />
  )
}

/** Memoized, so that the visible document doesn't rerender while the next one loads. */
const ShownDocument = memo(Shown) as typeof Shown
