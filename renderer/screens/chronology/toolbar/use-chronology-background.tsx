import { ImageSelectorDialog } from '@pages/features/images/image-selector-dialog'
import { useProjects, useUpdateProject } from '@pages/foundation/data/projects/projects'
import { backgroundImageStyle } from '@pages/foundation/kit/background/background-image-style'
import {
  type BackgroundSetting,
  readChronologyBackground,
  toChronologyBackgroundPatch,
} from '@pages/foundation/kit/background/background-setting'
import { GraphAppearancePopover } from '@pages/foundation/kit/background/graph-appearance-popover'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useState } from 'react'

type Changes = Partial<BackgroundSetting>

/** The picture behind the timeline, and the toolbar's control for it. */
export function useChronologyBackground(projectId: number) {
  const project = useProjects(projectId).data?.projects
  const update = useUpdateProject()
  // A preview applies until the project is refetched, which follows a stored change.
  const [preview, setPreview] = useState<{ of: typeof project; changes: Changes } | null>(null)
  const previewed = preview?.of === project ? preview?.changes : undefined
  const appearance = { ...readChronologyBackground(project), ...previewed }

  const showPreview = (changes: Changes) =>
    setPreview({ of: project, changes: { ...previewed, ...changes } })
  function commit(changes: Changes) {
    showPreview(changes)
    update.mutateAsync({ id: projectId, ...toChronologyBackgroundPatch(changes) }).catch(error => {
      setPreview(null)
      reportFailure(error)
    })
  }

  return {
    picture: appearance.imageUrl && (
      <div
        className="pointer-events-none absolute inset-0 bg-no-repeat"
        style={backgroundImageStyle(appearance)}
      />
    ),
    control: (
      <GraphAppearancePopover
        {...{ projectId, appearance }}
        onPreviewChange={showPreview}
        onCommit={commit}
        renderImageSelector={({ selectedImageId, onSelect, onClose }) => (
          <ImageSelectorDialog
            open
            useDialog
            {...{ projectId, selectedImageId }}
            onOpenChange={onClose}
            onImageChange={id =>
              id === null ? commit({ mode: 'hidden', customImageId: null }) : onSelect(id)
            }
          />
        )}
      />
    ),
  }
}
