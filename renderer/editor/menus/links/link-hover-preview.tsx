import ArrowLeft02Icon from '@hugeicons/core-free-icons/ArrowLeft02Icon'
import PencilEdit02Icon from '@hugeicons/core-free-icons/PencilEdit02Icon'
import {
  openExternalLink,
  useProjectExternalLinks,
  useUpdateExternalLink,
} from '@pages/foundation/data/external-links'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, buttonVariants } from '@pages/foundation/kit/button'
import { Popover, PopoverContent } from '@pages/foundation/kit/popover'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import type { Editor } from '@tiptap/core'
import { type ReactNode, useMemo, useState } from 'react'
import { EntityLinkPreview } from './entity-link-preview'
import { EntityTargetPicker } from './entity-target-picker'
import { ExternalLinkForm, type ExternalLinkValues } from './external-link-form'
import { ExternalLinkPagePreview } from './external-link-page-preview'
import { retargetLink, unlink } from './link-edits'
import type { PreviewLink } from './preview-link'
import { type OpenedLink, useLinkPreview } from './use-link-preview'

type LinkHoverPreviewProps = { readonly editor: Editor; readonly projectId: number | null }

/** Shows what a link in the text leads to, and lets the writer follow, change or remove it. */
export function LinkHoverPreview({ editor, projectId }: LinkHoverPreviewProps) {
  const { opened, close, closeSoon, stop } = useLinkPreview(editor)
  const [isEditing, setEditing] = useState(false)
  const anchor = useMemo(() => opened && belowLink(opened.element), [opened])
  const finish = () => {
    setEditing(false)
    close()
  }
  return (
    <Popover open={opened !== null} onOpenChange={isOpen => isOpen || finish()}>
      <PopoverContent
        anchor={anchor}
        sideOffset={8}
        hideWhenDetached
        initialFocus={opened?.isFocused ?? false}
        finalFocus={() => editor.view.dom}
        data-entity-preview-surface="bordered"
        data-entity-preview-content=""
        className="gap-0 p-0"
        onPointerEnter={stop}
        onPointerLeave={isEditing ? undefined : closeSoon}
      >
        {opened && isEditing && (
          <LinkEditor
            editor={editor}
            projectId={projectId}
            opened={opened}
            onBack={() => setEditing(false)}
            onDone={finish}
          />
        )}
        {opened && !isEditing && (
          <>
            <LinkContent link={opened.link} />
            <LinkActions
              editor={editor}
              opened={opened}
              onEdit={() => setEditing(true)}
              onDone={finish}
            />
          </>
        )}
      </PopoverContent>
    </Popover>
  )
}

/** The middle of the link's lower edge, which moves along with the text. */
const belowLink = (element: HTMLElement) => ({
  contextElement: element,
  getBoundingClientRect: () => {
    const { left, width, bottom } = element.getBoundingClientRect()
    return new DOMRect(left + width / 2, bottom, 0, 0)
  },
})

const LinkContent = ({ link }: { readonly link: PreviewLink }) =>
  link.kind === 'entity' ? (
    <EntityLinkPreview link={link} />
  ) : (
    <ExternalLinkPagePreview link={link} />
  )

type LinkActionsProps = {
  readonly editor: Editor
  readonly opened: OpenedLink
  readonly onEdit: () => void
  readonly onDone: () => void
}

function LinkActions({ editor, opened: { link, element }, onEdit, onDone }: LinkActionsProps) {
  const isChangeable = editor.isEditable && !(link.kind === 'entity' && link.isSpeaker)
  const open = async () => {
    onDone()
    if (!(await openExternalLink(link.href))) toast.error('Could not open external link')
  }
  return (
    <footer className="flex items-center gap-1 border-t border-border p-1.5">
      {isChangeable && (
        <>
          <Button variant="ghost" size="xs" onClick={onEdit}>
            <LineIcon icon={PencilEdit02Icon} size={14} /> Edit
          </Button>
          <Button variant="ghost" size="xs" onClick={() => unlink(editor, element) && onDone()}>
            {link.kind === 'external' ? 'Remove' : 'Unlink'}
          </Button>
        </>
      )}
      <span className="flex-1" />
      {link.kind === 'entity' ? (
        <PageLink
          to={link.href}
          className={buttonVariants({ variant: 'secondary', size: 'xs' })}
          onClick={onDone}
        >
          Go to
        </PageLink>
      ) : (
        <Button variant="secondary" size="xs" onClick={open}>
          Go to
        </Button>
      )}
    </footer>
  )
}

type LinkEditorProps = LinkHoverPreviewProps & {
  readonly opened: OpenedLink
  readonly onBack: () => void
  readonly onDone: () => void
}

const LinkEditor = (props: LinkEditorProps) => {
  const { editor, projectId, opened, onBack, onDone } = props
  if (opened.link.kind === 'external') return <ExternalLinkEditor {...props} />
  return (
    <EditPanel title="Edit link target" onBack={onBack}>
      <EntityTargetPicker
        projectId={projectId}
        onCancel={onBack}
        onPick={target => retargetLink(editor, opened.element, target) && onDone()}
      />
    </EditPanel>
  )
}

function ExternalLinkEditor({ projectId, opened: { link }, onBack, onDone }: LinkEditorProps) {
  const { data: links } = useProjectExternalLinks(projectId)
  const { mutate, isPending } = useUpdateExternalLink(projectId)
  const { externalLinkId: id, title, href } = link as Extract<PreviewLink, { kind: 'external' }>
  const save = (values: ExternalLinkValues) => {
    if (id === null) return void toast.error('Could not edit this external link')
    mutate(
      { id, changes: { ...values, note: values.note || null } },
      {
        onSuccess: () => {
          toast.success('External link updated')
          onDone()
        },
        onError: ({ message }) => void toast.error(message || 'Failed to update external link'),
      },
    )
  }
  const stored = links?.find(other => other.id === id)
  return (
    <EditPanel title="Edit external link" onBack={onBack}>
      <div className="p-2 pt-0">
        <ExternalLinkForm
          key={stored?.id}
          initial={{
            title: stored?.title ?? title,
            url: stored?.url ?? href,
            note: stored?.note ?? '',
          }}
          isSaving={isPending}
          onSubmit={save}
          onCancel={onBack}
        />
      </div>
    </EditPanel>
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
      <h3 className="flex items-center gap-1 p-1 font-semibold">
        <Button variant="ghost" size="iconXs" aria-label={t('common.back')} onClick={onBack}>
          <LineIcon icon={ArrowLeft02Icon} size={14} />
        </Button>
        {title}
      </h3>
      {children}
    </section>
  )
}
