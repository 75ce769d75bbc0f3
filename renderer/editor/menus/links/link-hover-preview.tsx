import ArrowLeft02Icon from '@hugeicons/core-free-icons/ArrowLeft02Icon'
import PencilEdit02Icon from '@hugeicons/core-free-icons/PencilEdit02Icon'
import { openExternalLink } from '@pages/foundation/data/links/external-links'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, buttonVariants } from '@pages/foundation/kit/button'
import { Popover, PopoverContent } from '@pages/foundation/kit/popups/popover'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import type { Editor } from '@tiptap/core'
import { type ReactNode, useRef, useState } from 'react'
import { EntityLinkPreview } from './entity-link-preview'
import { EntityTargetPicker } from './entity-target-picker'
import { ExternalLinkForm } from './external-link-form'
import { ExternalLinkPagePreview } from './external-link-page-preview'
import { retargetLink, unlink } from './link-edits'
import type { PreviewLink } from './preview-link'
import { useEditLink } from './use-edit-link'
import { type LinkSurfaceControl, type OpenedLink, useLinkPreview } from './use-link-preview'

type LinkHoverPreviewProps = { readonly editor: Editor; readonly projectId: number | null }

/** Shows what a link in the text leads to, and lets the writer follow, change or remove it. */
export function LinkHoverPreview(props: LinkHoverPreviewProps) {
  const { opened, surface } = useLinkPreview(props.editor)
  if (!opened) return null
  return <LinkSurface key={opened.link.href} {...props} opened={opened} surface={surface} />
}

type LinkSurfaceProps = LinkHoverPreviewProps & {
  readonly opened: OpenedLink
  readonly surface: LinkSurfaceControl
}

function LinkSurface({ editor, projectId, opened, surface }: LinkSurfaceProps) {
  const { t } = useTranslation()
  const { link, element } = opened
  const popup = useRef<HTMLDivElement>(null)
  const [view, setView] = useState<'preview' | 'edit' | 'previewAgain'>('preview')
  const close = () => {
    // only if the focus was in the preview, not after a mere hover
    if (popup.current?.contains(document.activeElement)) editor.view.focus()
    surface.close()
  }
  const closeForm = () => {
    // the form is unmounted as soon as the text has the new link, and the focus is lost with it
    if (document.activeElement === document.body) editor.view.focus()
    close()
  }
  const webLink = useEditLink(editor, projectId, link.kind === 'external' ? link : null, closeForm)
  const edit = () => {
    surface.hold()
    setView('edit')
  }
  const goBack = () => webLink.isSaving || setView('previewAgain')
  return (
    // text that is typed while the main process rewrites the document would cause a save conflict
    <Popover open modal={webLink.isSaving} onOpenChange={() => webLink.isSaving || close()}>
      <PopoverContent
        ref={popup}
        anchor={element}
        sideOffset={8}
        hideWhenDetached
        initialFocus={opened.isFocused ?? false}
        aria-label={element.textContent}
        data-entity-preview-surface="bordered"
        data-entity-preview-content=""
        className="gap-0 p-0"
        onPointerEnter={surface.stop}
        onPointerLeave={surface.closeSoon}
      >
        {view !== 'edit' && (
          <>
            <LinkContent link={link} />
            <LinkActions
              editor={editor}
              opened={opened}
              isBackFromEditing={view === 'previewAgain'}
              onEdit={edit}
              onDone={close}
            />
          </>
        )}
        {view === 'edit' && link.kind === 'entity' && (
          <EditPanel title={t('editor.link.editTarget')} onBack={goBack}>
            <EntityTargetPicker
              projectId={projectId}
              onCancel={goBack}
              onPick={target => retargetLink(editor, element, target) && close()}
            />
          </EditPanel>
        )}
        {view === 'edit' && link.kind === 'external' && (
          <EditPanel title={t('editor.link.editExternal')} onBack={goBack}>
            <div className="p-2 pt-1">
              <ExternalLinkForm
                initial={webLink.values}
                isSaving={webLink.isSaving}
                onSubmit={webLink.save}
                onCancel={goBack}
              />
            </div>
          </EditPanel>
        )}
      </PopoverContent>
    </Popover>
  )
}

function LinkContent({ link }: { readonly link: PreviewLink }) {
  if (link.kind === 'entity') return <EntityLinkPreview link={link} />
  if (link.kind === 'external') return <ExternalLinkPagePreview link={link} />
  return <p className="p-3 wrap-anywhere">{link.href.replace(/^mailto:/i, '')}</p>
}

type LinkActionsProps = {
  readonly editor: Editor
  readonly opened: OpenedLink
  readonly isBackFromEditing: boolean
  readonly onEdit: () => void
  readonly onDone: () => void
}

function LinkActions({
  editor,
  opened: { link, element },
  isBackFromEditing,
  onEdit,
  onDone,
}: LinkActionsProps) {
  const { t } = useTranslation()
  const isChangeable = editor.isEditable && !(link.kind === 'entity' && link.isSpeaker)
  const open = async () => {
    onDone()
    if (!(await openExternalLink(link.href))) toast.error(t('editor.link.openFailed'))
  }
  return (
    <footer className="flex items-center gap-1 border-t border-border p-1.5">
      {isChangeable && (
        <>
          {link.kind !== 'other' && (
            <Button variant="ghost" size="xs" autoFocus={isBackFromEditing} onClick={onEdit}>
              <LineIcon icon={PencilEdit02Icon} size={14} />
              {t('common.edit')}
            </Button>
          )}
          <Button variant="ghost" size="xs" onClick={() => unlink(editor, element) && onDone()}>
            {t(link.kind === 'entity' ? 'editor.link.unlink' : 'common.remove')}
          </Button>
        </>
      )}
      <span className="flex-1" />
      {link.kind === 'entity' && (
        <PageLink
          to={link.href}
          className={buttonVariants({ variant: 'secondary', size: 'xs' })}
          onClick={onDone}
        >
          {t('editor.link.goTo')}
        </PageLink>
      )}
      {(link.kind === 'external' || (link.kind === 'other' && link.isMail)) && (
        <Button variant="secondary" size="xs" onClick={open}>
          {t('editor.link.goTo')}
        </Button>
      )}
    </footer>
  )
}

type EditPanelProps = {
  readonly title: string
  readonly onBack: () => void
  readonly children: ReactNode
}

function EditPanel({ title, onBack, children }: EditPanelProps) {
  const { t } = useTranslation()
  return (
    <section aria-label={title}>
      <h3 className="flex items-center gap-1 p-2 pb-1 font-semibold">
        <Button variant="ghost" size="iconXs" aria-label={t('common.back')} onClick={onBack}>
          <LineIcon icon={ArrowLeft02Icon} size={14} />
        </Button>
        {title}
      </h3>
      {children}
    </section>
  )
}
