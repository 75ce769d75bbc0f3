import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { settingsPath } from '@pages/workspace/settings/settings-sections'
import { useEffect, useEffectEvent } from 'react'

/** Says where files are imported when they are dropped where nothing takes them. */
export function UnusedFileDrops() {
  const goTo = useGoTo()
  const explain = useEffectEvent((event: DragEvent) => {
    const types = event.dataTransfer?.types ?? []
    // a picture that is dragged from a page is a file, too, and has its markup
    const isFile = types.includes('Files') && !types.includes('text/html')
    if (!isFile || event.defaultPrevented) return
    toast.warning(translate('notices.unusedFile.title'), {
      description: translate('notices.unusedFile.description'),
      action: {
        label: translate('notices.unusedFile.action'),
        onClick: () => void goTo(settingsPath('import')),
      },
    })
  })
  useEffect(() => {
    const onDrop = (event: DragEvent) => explain(event)
    document.addEventListener('drop', onDrop)
    return () => document.removeEventListener('drop', onDrop)
  }, [])
  return null
}
