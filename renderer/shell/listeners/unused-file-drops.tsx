import { isPicture } from '@pages/foundation/kit/pictures/is-picture'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { settingsPath } from '@pages/workspace/settings/settings-sections'
import { useEffect, useEffectEvent } from 'react'

/** Says where files are imported when they are dropped where nothing takes them, or pasted into a text. */
export function UnusedFileDrops() {
  const goTo = useGoTo()
  const explain = useEffectEvent((event: DragEvent | ClipboardEvent) => {
    const data = 'clipboardData' in event ? event.clipboardData : event.dataTransfer
    if (!data?.types.includes('Files') || isTaken(event, data)) return
    toast.warning(translate('notices.unusedFile.title'), {
      description: translate('notices.unusedFile.description'),
      action: {
        label: translate('notices.unusedFile.action'),
        onClick: () => void goTo(settingsPath('import')),
      },
    })
  })
  useEffect(() => {
    const onFiles = (event: DragEvent | ClipboardEvent) => explain(event)
    document.addEventListener('drop', onFiles)
    document.addEventListener('paste', onFiles)
    return () => {
      document.removeEventListener('drop', onFiles)
      document.removeEventListener('paste', onFiles)
    }
  }, [])
  return null
}

/** A text takes pictures, and leaves what lies beside them. */
function isTaken(event: Event, { files, types }: DataTransfer): boolean {
  const { type, target, defaultPrevented } = event
  // a picture that is dragged from a page is a file, too, and has its markup
  if (types.includes('text/html')) return true
  const isInText = target instanceof HTMLElement && target.isContentEditable
  if (isInText) return [...files].every(isPicture)
  return defaultPrevented || type === 'paste'
}
