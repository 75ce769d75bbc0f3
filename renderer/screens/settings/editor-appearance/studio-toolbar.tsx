/*
 * Draws the floating toolbar that changes the look of the editor for one scope of a project. The
 * typography popover, the background popover and the image selector share a single openPanel
 * state, so at most one of them is open. Choosing to select an image in the background popover
 * moves that state on to the selector, which hangs from the same button. Edits from the panels,
 * the reset button and the selector leave through onUpdate as partial patches, and the toolbar
 * keeps no copy of the appearance.
 */
import { ImageSelectorDialog } from '@pages/features/images/image-selector-dialog'
import { Button } from '@pages/foundation/kit/button'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { defaultEditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { useRef, useState } from 'react'
import { BackgroundImagePanel, chooseBackgroundImagePatch } from './background-image-panel'
import type { Studio } from './studio'
import { TypographyPanel } from './typography-panel'

type Panel = 'typography' | 'background' | 'imageSelector'

/**
 * Keeps a popover on the upper side even where space is short, since the toolbar sits at the
 * bottom edge; it may only shift sideways.
 */
const ABOVE_TOOLBAR = {
  side: 'top',
  sideOffset: 12,
  collisionAvoidance: { side: 'none', align: 'shift', fallbackAxisSide: 'none' },
} as const

export function StudioToolbar(studio: Studio) {
  const { t } = useTranslation()
  const { appearance, onUpdate } = studio
  const { projectId, scope } = appearance
  const [openPanel, setOpenPanel] = useState<Panel | null>(null)
  // The image selector has no trigger of its own, so it is anchored to this button, which stays
  // mounted after the background popover has closed.
  const backgroundTrigger = useRef<HTMLButtonElement>(null)
  // One panel may report its close after the next has opened.
  const openState = (panel: Panel) => ({
    open: openPanel === panel,
    // A close counts only if the panel is still the current one. When the state is already
    // 'imageSelector' and the background popover reports its close, current differs from
    // 'background' and the selector stays open.
    onOpenChange: (isOpen: boolean) =>
      setOpenPanel(current => (isOpen ? panel : current === panel ? null : current)),
  })
  return (
    <div
      role="toolbar"
      aria-label={t('common.shared.editorAppearance')}
      data-testid="editor-appearance-toolbar"
      className="absolute bottom-4 left-1/2 flex -translate-x-1/2 items-center gap-1 rounded-lg bg-popover p-1 shadow-md"
    >
      <Popover {...openState('typography')}>
        <PopoverTrigger
          data-testid="editor-appearance-typography"
          render={<Button variant="ghost" size="sm" />}
        >
          {t('workspace.editorAppearance.typography')}
        </PopoverTrigger>
        <PopoverContent
          {...ABOVE_TOOLBAR}
          aria-label={t('workspace.editorAppearance.typography')}
          className="w-[min(38rem,var(--available-width))] p-4"
        >
          <TypographyPanel {...studio} />
        </PopoverContent>
      </Popover>
      <Popover {...openState('background')}>
        <PopoverTrigger
          ref={backgroundTrigger}
          data-testid={`studio-${scope}-background-image-menu`}
          render={<Button variant="ghost" size="sm" />}
        >
          {t('common.shared.background')}
        </PopoverTrigger>
        <PopoverContent
          {...ABOVE_TOOLBAR}
          aria-label={t('common.shared.background')}
          className="w-80 p-4"
        >
          <BackgroundImagePanel {...studio} onSelectImage={() => setOpenPanel('imageSelector')} />
        </PopoverContent>
      </Popover>
      <span className="h-4 w-px bg-border" />
      <Button
        variant="ghost"
        size="sm"
        data-testid={`studio-${scope}-appearance-reset-defaults`}
        onClick={() => {
          onUpdate(defaultEditorAppearanceValues(scope))
          // The closure holds the appearance of the render in which reset was clicked, so undo
          // writes back the values from before the defaults.
          const undo = () => onUpdate(appearance)
          toast.success(t('workspace.editorAppearance.reset'), { undo })
        }}
      >
        {t('common.reset')}
      </Button>
      <ImageSelectorDialog
        {...openState('imageSelector')}
        anchor={backgroundTrigger}
        projectId={projectId}
        selectedImageId={appearance.backgroundImageId}
        onImageChange={imageId => onUpdate(chooseBackgroundImagePatch(imageId))}
      />
    </div>
  )
}
