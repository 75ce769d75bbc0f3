import { createMentionDisplaySubscriber } from '@pages/foundation/data/mentions/entity-display'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { useGoTo } from '@pages/workspace/navigation'
import type { RichContentNode } from '@shared/content/rich-content'
import { useQueryClient } from '@tanstack/react-query'
import { Editor, type JSONContent } from '@tiptap/core'
import { EditorContent } from '@tiptap/react'
import { clsx } from 'clsx'
import { useAtomValue } from 'jotai'
import {
  type CSSProperties,
  type MouseEvent,
  type Ref,
  useEffect,
  useImperativeHandle,
  useMemo,
} from 'react'
import { buildReadOnlyEditorExtensions } from '../extensions/editor-extensions'
import { replaceDocument } from '../extensions/program-edit'
import type { EditorHandle } from '../host/editor-handle'
import type { ParagraphIndent } from '../host/editor-props'
import { useEditorAttributes } from '../host/use-editor-attributes'
import { useEditorSearch } from '../host/use-editor-search'
import { useLastingEditor } from '../host/use-lasting-editor'
import { addressOf } from '../nodes/mention-view'
import { FindAndReplace } from '../search/find-and-replace'
import { SearchToolbar } from '../search/search-toolbar'
import { toReadableDocument } from './readable-document'
import '../styles/editor.css'

type Props = {
  readonly ref?: Ref<Pick<EditorHandle, 'getEditor' | 'openSearch'>>
  readonly content: RichContentNode | null | undefined
  /** The text's accessible name. */
  readonly label?: string
  readonly className?: string
  readonly style?: CSSProperties
  /** Manuscripts can be searched. */
  readonly variant?: 'default' | 'manuscript'
  readonly onExternalLinkClick?: (url: string) => void
  readonly searchToolbarContainer?: HTMLElement | null
  readonly paragraphIndent?: ParagraphIndent
}

/** A document to be read, with links that work. */
export function StaticRichTextContent({
  ref,
  content,
  label,
  className,
  style,
  variant = 'default',
  onExternalLinkClick = url => void window.api.openExternalLink(url),
  searchToolbarContainer,
  paragraphIndent: { rule, defaultTextAlign } = { rule: 'none', defaultTextAlign: 'left' },
}: Props) {
  const goTo = useGoTo()
  const client = useQueryClient()
  const projectId = useAtomValue(currentProjectIdAtom)
  const search = useEditorSearch()
  const isManuscript = variant === 'manuscript'
  const document = useMemo(() => toReadableDocument(content), [content])
  const editor = useLastingEditor(() => {
    const extensions = [
      ...buildReadOnlyEditorExtensions(createMentionDisplaySubscriber(client, () => projectId)),
      ...(isManuscript ? [FindAndReplace.configure({ searchDebounceMs: 0 })] : []),
    ]
    return new Editor({
      extensions,
      content: document as JSONContent,
      editable: false,
      injectCSS: false,
    })
  })
  useEditorAttributes(editor, {
    editable: false,
    placeholder: label,
    style,
    className: clsx(isManuscript && 'manuscript-static-content', className),
  })
  useEffect(() => replaceDocument(editor, document, { isUpdate: false }), [editor, document])
  useEffect(() => {
    editor.commands.setParagraphIndentSettings({ rule, defaultTextAlign })
  }, [editor, rule, defaultTextAlign])
  useImperativeHandle(
    ref,
    () => ({ getEditor: () => editor, openSearch: () => isManuscript && search.open() }),
    [editor, isManuscript, search.open],
  )

  const followLink = (event: MouseEvent) => {
    const link = event.target instanceof Element ? event.target.closest('a') : null
    const href = link ? addressOf(link) : ''
    const isPage = href.startsWith('/')
    if (!isPage && !/^https?:/i.test(href)) return
    event.preventDefault()
    event.stopPropagation()
    if (isPage) void goTo(href)
    else onExternalLinkClick(href)
  }
  return (
    <div className="editor-host" onClickCapture={followLink}>
      {isManuscript && (
        <SearchToolbar
          editor={editor}
          open={search.isOpen}
          focusTrigger={search.focusTrigger}
          onOpenChange={search.setOpen}
          container={searchToolbarContainer}
          replaceEnabled={false}
        />
      )}
      <EditorContent editor={editor} />
    </div>
  )
}
