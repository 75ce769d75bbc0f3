/*
 * Offers the background settings of a graph in a popover: the picture, its fit and a row of
 * sliders. It keeps no draft of them: the controls show the appearance they are given and send
 * partial changes to the caller, so a change is seen once the caller passes the new appearance
 * back. Moving a slider calls onPreviewChange and finishing calls onCommit, while the other
 * controls commit at once. Its own state is just whether the dialog for choosing an image is open.
 */
import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '../../texts/translate'
import { Button } from '../button'
import { RangeInput } from '../fields/range-input'
import { SegmentedControl } from '../fields/segmented-control'
import { Popover, PopoverContent, PopoverTitle, PopoverTrigger } from '../popups/popover'
import { BackgroundImageButton } from './background-image-button'
import { type BackgroundSetting, DEFAULT_BACKGROUND_SETTING } from './background-setting'
import { BACKGROUND_SIZES, BACKGROUND_SLIDERS } from './background-sliders'

interface ImageSelection {
  projectId: number
  /**
   * Can name an image that is not shown now, because going back to the default picture changes the
   * mode and leaves the id.
   */
  selectedImageId: number | null
  onSelect: (imageId: number) => void
  onClose: () => void
}

interface GraphAppearancePopoverProps {
  projectId: number
  appearance: BackgroundSetting
  /** Called while a slider moves. */
  onPreviewChange: (setting: Partial<BackgroundSetting>) => void
  /**
   * Gets just the fields that change; those left out must keep their values.
   */
  onCommit: (setting: Partial<BackgroundSetting>) => void
  /** Renders the dialog for choosing an image of the project. */
  renderImageSelector: (selection: ImageSelection) => ReactNode
}

export function GraphAppearancePopover({
  projectId,
  appearance,
  onPreviewChange,
  onCommit,
  renderImageSelector,
}: GraphAppearancePopoverProps) {
  const { t } = useTranslation()
  const [isSelecting, setSelecting] = useState(false)
  const title = t('segmentGraph.appearance')
  // The picture's address follows from the other fields, so it is taken out of what a reset
  // commits. The rest puts back every stored field, among them mode “project”, no custom image and
  // opacity 0.25.
  const { imageUrl: _, ...defaults } = DEFAULT_BACKGROUND_SETTING

  // Mode and id go in one commit; with two, the custom mode would for a moment stand with the
  // former id. The dialog is closed here, so it need not call onClose after a choice.
  const chooseImage = (customImageId: number) => {
    onCommit({ mode: 'custom', customImageId })
    setSelecting(false)
  }

  // The image dialog is rendered beside the popover, not within its content, so it does not depend
  // on the popover staying open. Removing the picture commits the mode “hidden” and clears the id;
  // this works for the project's banner too, which is hidden here and not deleted. The default
  // button appears in any mode but “project” and is the way back from “hidden”. For the sliders,
  // field and text are split off and the remaining props, such as limits and conversions, go
  // straight to RangeInput.
  return (
    <>
      <Popover>
        <PopoverTrigger
          render={<Button variant="ghost" size="icon" tooltip={title} className="rounded-full" />}
        >
          <HugeiconsIcon icon={Image01Icon} size={18} aria-hidden="true" />
        </PopoverTrigger>
        <PopoverContent side="top">
          <header className="flex items-center justify-between">
            <PopoverTitle className="font-semibold">{title}</PopoverTitle>
            <Button variant="ghost" size="xs" onClick={() => onCommit(defaults)}>
              {t('common.reset')}
            </Button>
          </header>
          <Row label={t('common.shared.background')}>
            <BackgroundImageButton
              thumbnailUrl={appearance.imageUrl}
              hasImage={appearance.mode !== 'hidden' && Boolean(appearance.imageUrl)}
              onSelectImage={() => setSelecting(true)}
              onRemoveImage={() => onCommit({ mode: 'hidden', customImageId: null })}
            />
            {appearance.mode !== 'project' && (
              <Button variant="ghost" size="xs" onClick={() => onCommit({ mode: 'project' })}>
                {t('common.default')}
              </Button>
            )}
          </Row>
          <Row label={t('topbarSettings.fit')}>
            <SegmentedControl
              aria-label={t('topbarSettings.fit')}
              value={appearance.size}
              onValueChange={size => onCommit({ size })}
              options={BACKGROUND_SIZES.map(size => ({
                value: size,
                label: t(`topbarSettings.imageSize.${size}`),
              }))}
            />
          </Row>
          {BACKGROUND_SLIDERS.map(({ field, text, ...range }) => (
            <RangeInput
              key={field}
              label={t(text)}
              value={appearance[field]}
              onValueChange={value => onPreviewChange({ [field]: value })}
              onValueCommit={value => onCommit({ [field]: value })}
              {...range}
            />
          ))}
        </PopoverContent>
      </Popover>
      {isSelecting &&
        renderImageSelector({
          projectId,
          selectedImageId: appearance.customImageId,
          onSelect: chooseImage,
          // Closes the dialog without a commit, so the picture stays as it was.
          onClose: () => setSelecting(false),
        })}
    </>
  )
}

/**
 * Puts a label on the left and its controls on the right, one below another, so the default button
 * comes under the picture.
 */
const Row = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex items-start justify-between gap-2">
    <span className="pt-1 text-muted-foreground">{label}</span>
    <div className="grid justify-items-end gap-1">{children}</div>
  </div>
)
