/*
 * Follows dragged files with listeners on the window, and hands those dropped on the field to
 * onFiles once they are read.
 */
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { type ChosenFile, readDroppedFiles } from './chosen-files'

/**
 * Takes the files and folders that are dropped on a field, also where a notice lies over it. Returns whether files are over it.
 */
export function useFilesOver(
  field: RefObject<HTMLElement | null>,
  onFiles: (files: readonly ChosenFile[]) => void,
): boolean {
  const [isOver, setOver] = useState(false)
  // The listeners are added once, yet as an effect event this sees the latest onFiles.
  const followFiles = useEffectEvent((event: DragEvent) => {
    const { dataTransfer, clientX, clientY, type } = event
    const isOverField =
      dataTransfer?.types.includes('Files') === true &&
      document.elementsFromPoint(clientX, clientY).includes(field.current!)
    // Leaving and dropping both end the highlight; the next dragover over the field brings it
    // back.
    setOver(isOverField && type === 'dragover')
    if (!isOverField) return
    // Without this on dragover, the browser would not let the files be dropped here.
    event.preventDefault()
    dataTransfer.dropEffect = 'copy'
    if (type === 'drop') void readDroppedFiles(dataTransfer).then(onFiles, reportFailure)
  })
  useEffect(() => {
    const types = ['dragover', 'dragleave', 'drop'] as const
    const follow = (event: DragEvent) => followFiles(event)
    // before `UnusedFileDrops`
    const options = { capture: true }
    for (const type of types) window.addEventListener(type, follow, options)
    return () => {
      for (const type of types) window.removeEventListener(type, follow, options)
    }
  }, [])
  return isOver
}
